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

// Records in a file, or in memory alone. Whoever asks a table for a record may change it: when the call is kept, what
// differs from before is written, all of it or nothing. What nobody asked for costs nothing.
//
// Each record is a row: its number, itself as JSON, and columns that are read from it, by which it is found
// (State.cpp). They follow a changed record when it is written.
class Database {
public:
    using Values = std::initializer_list<rt::Value>;  // for the question marks of a condition

    // `fill` makes the tables of a new file. Throws when the file cannot be read, or when another server uses it.
    Database(const std::optional<rt::Path>& file, const std::function<void(SQLite::Database&)>& fill);
    ~Database();

    void begin();  // a call
    void write();  // what has changed so far, for questions to come
    void keep();
    void end();  // What was not kept has never happened.

private:
    template <class T>
    friend class Table;

    struct Row {
        const char* table;
        int number;
        std::string text;  // as it is written
        Ref<rt::Object> record;
        bool isLent;  // Given out between two calls, it stays: whoever has it may change it at any time.
    };

    std::vector<Ref<rt::Object>> select(const char* table, Ref<rt::Object> (*make)(), const char* condition,
                                        Values values, bool isOne);
    int insert(const char* table, const Ref<rt::Object>& record);
    int count(const char* table, const char* condition, Values values);
    void remove(const char* table, const char* condition, Values values, int butNewest);
    SQLite::Statement& prepared(const std::string& sql, Values values);
    void run(const std::string& sql, Values values = {});
    bool isOpen() const;  // a call is
    void restore(Row& row);
    void open(const std::string& name, const std::function<void(SQLite::Database&)>& fill);

    std::unique_ptr<SQLite::Database> _file;
    std::map<std::string, SQLite::Statement> _statements;
    std::vector<Row> _rows;  // in use
};

// The records of one kind. Conditions are SQL over the table's columns; what comes from outside is a value.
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

    int add(const Ref<T>& record) { return _database.insert(_name, record); }  // gives its number
    void remove(const char* condition = "true", Values values = {}) { keepNewest(0, condition, values); }
    void keepNewest(int count, const char* condition, Values values = {}) {  // of those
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
