#pragma once
// A SQLite file.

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

  // ":memory:" is kept nowhere. A damaged file is set aside, and a new one begun. Throws std::runtime_error, as Run
  // does.
  explicit Database(const std::string& file);

  // Each ? of the statement stands for one of the values. Returns the rows found.
  std::vector<Row> Run(const std::string& statement, const Row& values = {});
  // All that `changes` does is kept, or nothing of it, and then this throws.
  void AsOne(const std::function<void()>& changes);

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
