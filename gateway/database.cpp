#include "gateway/database.h"

#include <sqlite3.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <stdexcept>

#include "engine/log.h"

namespace {

struct Failure : std::runtime_error {
  Failure(const std::string& text, int code) : std::runtime_error(text), kind(code & 0xff) {}
  int kind;  // SQLite's primary result code
  bool IsDamage() const { return kind == SQLITE_CORRUPT || kind == SQLITE_NOTADB; }
};

std::string FileOf(sqlite3* base) {
  const char* const file = sqlite3_db_filename(base, "main");
  return file ? file : ":memory:";
}

[[noreturn]] void Fail(sqlite3* base, const std::string& file) {
  const int code = sqlite3_extended_errcode(base), cause = sqlite3_system_errno(base);
  std::string text = file + ": " + sqlite3_errmsg(base);
  if (cause != 0) text += std::string(" (") + std::strerror(cause) + ")";
  throw Failure(text, code);
}

// Renames a damaged database to a name that is free, so that the file can still be repaired by hand.
void SetAside(const std::string& file) {
  constexpr const char* kParts[] = {"", "-wal", "-shm"};
  const auto isTaken = [&](const std::string& name) {
    return std::ranges::any_of(kParts, [&](const char* part) { return std::filesystem::exists(name + part); });
  };
  std::string aside = file + ".damaged";
  for (int number = 2; isTaken(aside); ++number) aside = file + ".damaged" + std::to_string(number);
  std::filesystem::rename(file, aside);
  LogError(file + " is damaged. It is now called " + aside + ", and all players begin anew");
  for (const std::string part : {kParts[1], kParts[2]}) {
    std::error_code missing;
    std::filesystem::rename(file + part, aside + part, missing);
  }
}

}  // namespace

void Database::Ends::operator()(sqlite3* base) const { sqlite3_close(base); }
void Database::Ends::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Database::Database(const std::string& file) {
  Open(file);
  if (!IsWhole()) {
    prepared_.clear();
    base_.reset();
    SetAside(file);
    Open(file);
  }
  if (sqlite3_db_readonly(base_.get(), "main") == 1) throw Failure(file + " can't be written", SQLITE_READONLY);
}

// Returns false if the file is damaged. Throws if it can't be read for another reason.
bool Database::IsWhole() try {
  const auto findings = Run("PRAGMA quick_check(1)");
  const std::string finding = findings.empty() ? "" : std::get<std::string>(findings[0][0]);
  // SQLITE_CORRUPT means a damaged file. With any other error code, the disk has failed.
  constexpr std::string_view kUnread = "error code=";
  if (const std::size_t code = finding.find(kUnread); code != finding.npos)
    if (const int why = std::atoi(finding.c_str() + code + kUnread.size()); why != SQLITE_CORRUPT)
      throw Failure(FileOf(base_.get()) + " can't be read: " + sqlite3_errstr(why), why);
  return finding == "ok";
} catch (const Failure& failure) {
  if (!failure.IsDamage()) throw;
  return false;
}

void Database::RunInTransaction(const std::function<void()>& changes) {
  Run("BEGIN IMMEDIATE");
  try {
    changes();
    Run("COMMIT");
  } catch (...) {
    sqlite3_exec(base_.get(), "ROLLBACK", nullptr, nullptr, nullptr);  // fails if SQLite has rolled back by itself
    throw;
  }
}

void Database::Open(const std::string& file) {
  sqlite3* base = nullptr;
  const int result = sqlite3_open(file.c_str(), &base);
  base_.reset(base);
  if (result != SQLITE_OK) Fail(base, file);
  // Faster settings: saved data survives if the program is killed, but perhaps not if the computer fails.
  for (const char* const setting : {"PRAGMA journal_mode = WAL", "PRAGMA synchronous = OFF"})
    sqlite3_exec(base, setting, nullptr, nullptr, nullptr);
}

std::vector<Database::Row> Database::Run(const std::string& text, const Row& values) {
  auto known = std::ranges::find(prepared_, text, [](const auto& entry) { return entry.first; });
  if (known == prepared_.end()) {
    sqlite3_stmt* made = nullptr;
    if (sqlite3_prepare_v2(base_.get(), text.c_str(), -1, &made, nullptr) != SQLITE_OK)
      Fail(base_.get(), FileOf(base_.get()));
    known = prepared_.emplace(prepared_.end(), text, std::unique_ptr<sqlite3_stmt, Ends>(made));
  }
  sqlite3_stmt* statement = known->second.get();
  for (int i = 0; i < int(values.size()); ++i) {
    if (const auto* number = std::get_if<std::int64_t>(&values[std::size_t(i)])) {
      sqlite3_bind_int64(statement, i + 1, *number);
    } else {
      const auto& bytes = std::get<std::string>(values[std::size_t(i)]);
      sqlite3_bind_blob(statement, i + 1, bytes.data(), int(bytes.size()), SQLITE_TRANSIENT);
    }
  }
  std::vector<Row> rows;
  int step = SQLITE_ROW;
  while ((step = sqlite3_step(statement)) == SQLITE_ROW) {
    Row& row = rows.emplace_back();
    for (int i = 0; i < sqlite3_column_count(statement); ++i) {
      if (sqlite3_column_type(statement, i) == SQLITE_INTEGER) {
        row.emplace_back(sqlite3_column_int64(statement, i));
      } else {
        const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, i));
        row.emplace_back(std::string(bytes ? bytes : "", std::size_t(sqlite3_column_bytes(statement, i))));
      }
    }
  }
  sqlite3_reset(statement);
  if (step != SQLITE_DONE) Fail(base_.get(), FileOf(base_.get()));
  return rows;
}
