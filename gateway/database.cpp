#include "gateway/database.h"

#include <sqlite3.h>

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "engine/log.h"

void Database::Ends::operator()(sqlite3* base) const { sqlite3_close(base); }
void Database::Ends::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Database::Database(const std::string& file) {
  Open(file);
  if (IsWhole()) return;
  prepared_.clear();
  base_.reset();
  const std::string aside = file + ".damaged";
  LogError(file + " is damaged. It is now called " + aside + ", and all players begin anew");
  for (const std::string part : {"", "-wal", "-shm"}) {
    std::error_code missing;
    std::filesystem::rename(file + part, aside + part, missing);
  }
  Open(file);
}

bool Database::IsWhole() try {
  const auto findings = Run("PRAGMA quick_check(1)");
  return !findings.empty() && findings[0][0] == Value("ok");
} catch (const std::exception&) {
  return false;
}

void Database::AsOne(const std::function<void()>& changes) {
  Run("BEGIN IMMEDIATE");
  try {
    changes();
    Run("COMMIT");
  } catch (...) {
    sqlite3_exec(base_.get(), "ROLLBACK", nullptr, nullptr, nullptr);  // it may have ended by itself
    throw;
  }
}

void Database::Open(const std::string& file) {
  sqlite3* base = nullptr;
  const int result = sqlite3_open(file.c_str(), &base);
  base_.reset(base);
  if (result != SQLITE_OK) throw std::runtime_error(file + ": " + sqlite3_errmsg(base));
  // What a killed program wrote is safe. Waiting for the disk as well would take longer than the game's frames.
  for (const char* const setting : {"PRAGMA journal_mode = WAL", "PRAGMA synchronous = OFF"})
    sqlite3_exec(base, setting, nullptr, nullptr, nullptr);
}

std::vector<Database::Row> Database::Run(const std::string& text, const Row& values) {
  const auto fail = [this] { throw std::runtime_error(std::string("players' file: ") + sqlite3_errmsg(base_.get())); };
  auto known = std::ranges::find(prepared_, text, [](const auto& entry) { return entry.first; });
  if (known == prepared_.end()) {
    sqlite3_stmt* made = nullptr;
    if (sqlite3_prepare_v2(base_.get(), text.c_str(), -1, &made, nullptr) != SQLITE_OK) fail();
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
  if (step != SQLITE_DONE) fail();
  return rows;
}
