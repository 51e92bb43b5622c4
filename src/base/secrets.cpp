#include "base/secrets.h"

#include <cctype>

#include "base/texts.h"

namespace {

constexpr std::string_view kMask = "***";

bool IsNameCharacter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-'; }

bool IsSecret(const std::string& lower) {
  if (lower == "code") return true;
  for (std::string_view end :
       {"key", "token", "password", "passwd", "pwd", "secret", "vercode", "verifycode", "sessionid", "session",
        "ticket", "signature", "authorization", "openid", "open_id", "email", "phone", "phonenumber", "mobile"})
    if (lower.ends_with(end)) return true;
  return false;
}

// In "name: value" or "name=value", returns the name. `at` is the position of the ":" or "=". Quotes around the name
// are removed.
std::string_view NameBefore(std::string_view text, std::size_t at) {
  while (at > 0 && (text[at - 1] == ' ' || text[at - 1] == '"' || text[at - 1] == '\'' || text[at - 1] == '\\')) --at;
  std::size_t start = at;
  while (start > 0 && IsNameCharacter(text[start - 1])) --start;
  return text.substr(start, at - start);
}

// Returns the end of a string in quotes. `depth`: number of backslashes before each quote, as in JSON inside JSON.
std::size_t EndOfQuoted(std::string_view text, std::size_t at, char quote, std::size_t depth) {
  std::size_t backslashes = 0;
  for (; at < text.size(); ++at) {
    if (text[at] == '\\') {
      ++backslashes;
      continue;
    }
    if (text[at] == quote && backslashes % (2 * (depth + 1)) == depth) return at - depth;
    backslashes = 0;
  }
  return text.size();
}

}  // namespace

std::string MaskSecrets(std::string_view text) {
  std::string masked;
  std::size_t copied = 0;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] != ':' && text[i] != '=') continue;
    const std::string name = LowerText(NameBefore(text, i));
    if (!IsSecret(name)) continue;
    std::size_t start = i + 1;
    while (start < text.size() && text[start] == ' ') ++start;
    std::size_t quote = start;
    while (quote < text.size() && text[quote] == '\\') ++quote;
    std::size_t end;
    if (quote < text.size() && (text[quote] == '"' || text[quote] == '\'')) {
      const std::size_t depth = quote - start;
      start = quote + 1;
      end = EndOfQuoted(text, start, text[quote], depth);
    } else {
      // In JSON, a number called `code` is a status code, which may be logged. A verification code is a string in
      // quotes.
      if (text[i] == ':' && name == "code") continue;
      // An authorization header is "Authorization: Bearer abc". The secret comes after a blank, so a blank doesn't end
      // the value.
      const char* ends = name == "authorization" ? "\r\n\"'" : text[i] == '=' ? "& #\"'\\\r\n\t" : "&,{}[] \"'\\\r\n\t";
      end = std::min(text.find_first_of(ends, start), text.size());
    }
    if (end == start) continue;
    masked += text.substr(copied, start - copied);
    masked += kMask;
    copied = end;
    i = end - 1;
  }
  return masked += text.substr(copied);
}
