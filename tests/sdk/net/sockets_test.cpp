#include "sdk/net/sockets.h"

#include <openssl/ec.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <unistd.h>

#include "gateway/server.h"
#include "link_fixture.h"

namespace {

// Makes a self-signed certificate for "localhost". Returns the path of a file that contains the certificate and its
// key.
std::string MakeCertificate() {
  EVP_PKEY* key = EVP_EC_gen("P-256");
  X509* certificate = X509_new();
  X509_set_version(certificate, 2);
  X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
  X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
  X509_set_pubkey(certificate, key);
  X509_NAME* name = X509_get_subject_name(certificate);
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
  X509_set_issuer_name(certificate, name);
  X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
  X509_add_ext(certificate, names, -1);
  X509_sign(certificate, key, EVP_sha256());

  const std::string file = testing::TempDir() + "certificate" + std::to_string(getpid()) + ".pem";
  std::FILE* out = std::fopen(file.c_str(), "w");
  PEM_write_X509(out, certificate);
  PEM_write_PrivateKey(out, key, nullptr, nullptr, 0, nullptr, nullptr);
  std::fclose(out);
  X509_EXTENSION_free(names);
  X509_free(certificate);
  EVP_PKEY_free(key);
  return file;
}

}  // namespace

class SecureSocketTest : public LinkFixture {
 protected:
  SecureSocketTest() { socketType = 0; }
  ~SecureSocketTest() override { std::remove(file.c_str()); }
  std::string Connect(const std::string& host) {
    TestLink link;
    link.Connect(host, port);
    EXPECT_TRUE(Until([&] { return !link.events.empty(); }));
    return link.events;
  }
  const std::string file = MakeCertificate();
  GatewayServer server;
  const int port = server.Listen(Wire::SecureWebSocket, 0, {file, file});
};

TEST_F(SecureSocketTest, TrustsACertificateOnlyForItsOwnHostAndWhenTheSystemDoes) {
  EXPECT_EQ(Connect("localhost"), "failed ");
  setenv("SSL_CERT_FILE", file.c_str(), 1);
  EXPECT_EQ(Connect("localhost"), "connected ");
  EXPECT_EQ(Connect("wss://localhost"), "connected ");
  EXPECT_EQ(Connect("127.0.0.1"), "failed ");
  EXPECT_EQ(Connect("ws://localhost"), "failed ");
}
