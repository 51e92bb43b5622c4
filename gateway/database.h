#pragma once
// Access to an SQLite file.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

class Database {
 public:
  using Value = std::variant<std::int64_t, std::string>;
  using Row = std::vector<Value>;

  // Opens or creates the file; ":memory:" saves nothing. Replaces a damaged file. Errors throw std::runtime_error.
  explicit Database(const std::string& file);

  // Runs an SQL statement with `values` in place of its question marks, and returns the rows that it finds.
  std::vector<Row> Run(const std::string& statement, const Row& values = {});
  // Runs `changes` as one transaction. If it throws, nothing is saved, and the exception is passed on.
  void RunInTransaction(const std::function<void()>& changes);

 private:
  struct Ends {
    void operator()(sqlite3* base) const;
    void operator()(sqlite3_stmt* statement) const;
  };
  void Open(const std::string& file);
  bool IsWhole();

  std::unique_ptr<sqlite3, Ends> base_;
  std::vector<std::pair<std::string, std::unique_ptr<sqlite3_stmt, Ends>>> prepared_;
};
