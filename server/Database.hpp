#pragma once
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "runtime/file/Path.hpp"
#include "runtime/record/Types.hpp"

namespace SQLite {
class Database;
class Statement;
}  // namespace SQLite

namespace kelo::server {

using rt::Ref;

// Stores records in a file, or only in memory. A caller may change the records that it gets from a table: keep() finds
// out which of them have changed and writes either all changes or none. Records that nobody has asked for cost nothing.
//
// Each record is a row with a number, the record as JSON, and columns by which it is found (State.cpp). SQLite computes
// these columns from the JSON.
class Database {
public:
    using Values = std::initializer_list<rt::Value>;  // in place of the question marks in a condition

    // `fill` creates the tables of a new file. Throws if the file can't be read or is in use by another server.
    Database(const std::optional<rt::Path>& file, const std::function<void(SQLite::Database&)>& fill);
    ~Database();

    void begin();  // begins a transaction
    void write();  // writes the changes so far, so that later queries find them
    void keep();   // writes all changes and commits them
    void end();    // undoes what wasn't kept

private:
    template <class T>
    friend class Table;

    struct Row {
        const char* table;
        int number;
        std::string text;  // the JSON in the file
        Ref<rt::Object> record;
        // The record was handed out between two transactions. It stays in `_rows`, because its holder may change it
        // at any time.
        bool isLent;
    };

    std::vector<Ref<rt::Object>> select(const char* table, Ref<rt::Object> (*make)(), const char* condition,
                                        Values values, bool isOne);
    int insert(const char* table, const Ref<rt::Object>& record);
    int count(const char* table, const char* condition, Values values);
    void remove(const char* table, const char* condition, Values values, int butNewest);
    SQLite::Statement& prepared(const std::string& sql, Values values);
    void run(const std::string& sql, Values values = {});
    bool isOpen() const;  // whether a transaction has begun
    void restore(Row& row);
    void open(const std::string& name, const std::function<void(SQLite::Database&)>& fill);

    std::unique_ptr<SQLite::Database> _file;
    std::map<std::string, SQLite::Statement> _statements;
    std::vector<Row> _rows;  // the records in use
};

// The records of one kind. Conditions are SQL over the table's columns. Input from outside must be passed in
// `values`, never within a condition.
template <class T>
class Table {
public:
    using Values = Database::Values;

    Table(Database& database, const char* name) : _database(database), _name(name) {}

    Ref<T> find(std::string_view id) const { return first("id = ?", {id}); }
    Ref<T> first(const char* condition, Values values = {}) const {
        auto found = select(condition, values, true);
        return found.empty() ? nullptr : found.front();
    }
    Ref<T> last() const { return first("true ORDER BY number DESC"); }
    std::vector<Ref<T>> where(const char* condition, Values values = {}) const {
        return select(condition, values, false);
    }
    std::vector<Ref<T>> all() const { return where("true"); }
    int count(const char* condition = "true", Values values = {}) const {
        return _database.count(_name, condition, values);
    }

    int add(const Ref<T>& record) { return _database.insert(_name, record); }  // returns its number
    void remove(const char* condition = "true", Values values = {}) { keepNewest(0, condition, values); }
    void keepNewest(int count, const char* condition, Values values = {}) {  // removes all other matches
        _database.remove(_name, condition, values, count);
    }

private:
    std::vector<Ref<T>> select(const char* condition, Values values, bool isOne) const {
        auto make = []() -> Ref<rt::Object> { return rt::make<T>(); };
        std::vector<Ref<T>> found;
        for (const auto& record : _database.select(_name, make, condition, values, isOne))
            found.push_back(record.template as<T>());
        return found;
    }

    Database& _database;
    const char* _name;
};

}  // namespace kelo::server
