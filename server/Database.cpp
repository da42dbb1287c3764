/*
 * Keeps records as JSON in SQLite tables and remembers in _rows the objects in use, each with its
 * JSON as last read or written. Comparing the two tells write() what has changed, without any
 * notice from the callers. The order is begin(), changes, keep(), end(): after keep(), end() only
 * forgets records, without it the transaction is rolled back and lent records return to the stored
 * state. Queries run through prepared(), which shares one statement per SQL text, so a result must
 * be read before the same SQL runs again.
 */
#include "server/Database.hpp"

#include <sqlite3.h>
#include <SQLiteCpp/SQLiteCpp.h>

#include "runtime/file/File.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/value/Json.hpp"

namespace kelo::server {

namespace {

constexpr std::size_t LARGEST_RECORD = 500'000;  // characters; each spin reads and writes the player's record

// A difference in this text counts as a change of the record, so equal members must give equal
// text.
std::string textOf(const rt::Object& record) {
    return rt::json::write(rt::membersOf(record));
}

// Fills a new record with everything that can be read of a damaged one.
void salvage(rt::Object& record, const rt::Value& members) {
    // Members are filled one by one, so that a bad value costs only itself. Nested records are
    // entered in the same way, otherwise one bad value inside would cost the whole part.
    for (const auto& [name, value] : members.members()) {
        const rt::Field* field = rt::types().of(record).find(name);
        const bool isRecord = field && field->type->kind == rt::FieldType::Kind::record;
        if (rt::Object* part = isRecord ? field->type->get(field->in(record)) : nullptr) {
            salvage(*part, value);
            continue;
        }
        try {
            rt::fill(record, rt::Value::map({{name, value}}));
        } catch (const rt::Error&) {}
    }
}

void load(rt::Object& record, const std::string& text) {
    try {
        rt::fill(record, rt::json::parse(text));
    } catch (const rt::Error& error) {
        // The log gets the full text, because the next write() replaces the damaged JSON in the
        // table with what could be salvaged.
        rt::log(rt::Level::error, "Database",
                std::string(error.what()) + " in the record " + rt::quoted(text));
        salvage(record, rt::json::parseToDamage(text));
    }
}

// Numbers are bound as floating point; SQLite finds 7.0 equal to the integer 7, so row numbers
// still match. None becomes NULL, which "=" never matches.
void bind(SQLite::Statement& statement, int position, const rt::Value& value) {
    if (value.isText())
        statement.bind(position, value.text());
    else if (value.isNone())
        statement.bind(position);
    else
        statement.bind(position, value.toReal());
}

}  // namespace

// What is committed survives a crash of this process. It isn't forced to the disk, which would take milliseconds of
// each spin: a power cut may cost the last half minute, until the operating system writes the file by itself.
constexpr const char* SETTINGS =
    "PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL";

Database::Database(const std::optional<rt::Path>& file, const std::function<void(SQLite::Database&)>& fill) {
    // open() doesn't ask SQLite to create files, so a missing one is made here. SQLite takes an
    // empty file for a new database.
    if (file && !rt::file::exists(*file) && !rt::file::create(*file)) throw rt::file::systemError(*file);
    const std::string name = file ? file->text() : ":memory:";
    try {
        open(name, fill);
    } catch (const SQLite::Exception& error) {
        if (error.getErrorCode() == SQLITE_BUSY) rt::fail(0, name + " is in use by another server");
        rt::fail(0, name + " cannot be read: " + error.what());
    }
}

void Database::open(const std::string& name, const std::function<void(SQLite::Database&)>& fill) {
    constexpr int FORMAT = 1;  // a new file has 0
    // Without SQLite's mutex, this connection must not be used by two threads at once.
    _file = std::make_unique<SQLite::Database>(name, SQLite::OPEN_READWRITE | SQLite::OPEN_NOMUTEX);
    _file->exec(SETTINGS);
    const int format = _file->execAndGet("PRAGMA user_version");
    if (format == FORMAT) return;
    // A file is refused if it has another format number, or if it has none but already holds
    // tables, so that a foreign database isn't written to.
    if (format || _file->execAndGet("SELECT count(*) FROM sqlite_master").getInt())
        rt::fail(0, name + " holds something else than players");
    // Tables and format number are committed together. If fill throws, the transaction is rolled
    // back and the file still counts as new at the next start.
    SQLite::Transaction filling(*_file);
    fill(*_file);
    _file->exec("PRAGMA user_version = " + std::to_string(FORMAT));
    filling.commit();
}

// Defined here because the header only declares the SQLite classes. Members go in reverse order,
// so the statements are finalized before the connection closes.
Database::~Database() = default;

// ---- Transactions

bool Database::isOpen() const {
    // Asks SQLite instead of keeping a flag, because SQLite may roll back by itself after some
    // errors.
    return !sqlite3_get_autocommit(_file->getHandle());
}

void Database::begin() {
    // Changes made to lent records between transactions are saved first, so that a rollback of the
    // new transaction doesn't undo them.
    write();
    run("BEGIN");
}

void Database::write() {
    for (Row& row : _rows) {
        std::string text = textOf(*row.record);
        if (text == row.text) continue;
        // A record that is already above the limit may stay as large as it is, but not grow: with
        // 600,000 stored, 600,001 fails.
        if (text.size() > std::max(LARGEST_RECORD, row.text.size()))
            rt::fail(0, "A record of the " + std::string(row.table) + " has grown too large");
        run("UPDATE " + std::string(row.table) + " SET record = ? WHERE number = ?", {text, row.number});
        row.text = std::move(text);
    }
}

void Database::keep() {
    write();
    run("COMMIT");
}

// Rolling back must come before restoring, since restore() reads the table. Records that aren't
// lent are forgotten: later changes to them are no longer written.
void Database::end() {
    std::erase_if(_rows, [](const Row& row) { return !row.isLent; });
    if (isOpen()) run("ROLLBACK");
    for (Row& row : _rows) restore(row);
}

void Database::restore(Row& row) {
    auto& rows = prepared("SELECT record FROM " + std::string(row.table) + " WHERE number = ?", {row.number});
    while (rows.executeStep()) row.text = rows.getColumn(0).getString();
    // Refills the same object instead of replacing it, so that those who hold it see the stored
    // state.
    if (row.text != textOf(*row.record)) load(*row.record, row.text);
}

// ---- For the tables

SQLite::Statement& Database::prepared(const std::string& sql, Values values) {
    // The SQL text is the key, so varying values belong into question marks; written into the
    // text, each would add another statement. References into the map stay valid when it grows.
    auto known = _statements.find(sql);
    if (known == _statements.end()) known = _statements.emplace(sql, SQLite::Statement(*_file, sql)).first;
    SQLite::Statement& statement = known->second;
    statement.tryReset();  // reset() would throw the statement's last error again
    int position = 0;
    for (const rt::Value& value : values) bind(statement, ++position, value);
    return statement;
}

void Database::run(const std::string& sql, Values values) {
    SQLite::Statement& statement = prepared(sql, values);
    while (statement.executeStep()) {}
}

std::vector<Ref<rt::Object>> Database::select(const char* table, Ref<rt::Object> (*make)(),
                                              const char* condition, Values values, bool isOne) {
    std::vector<Ref<rt::Object>> records;
    auto& rows = prepared("SELECT number, record FROM " + std::string(table) + " WHERE " + condition +
                              (isOne ? " LIMIT 1" : ""),
                          values);
    while (rows.executeStep()) {
        const int number = rows.getColumn(0);
        // A record in use is handed out as the same object, with its unsaved changes; a second
        // copy would compete with it in write(). Table names are compared as pointers.
        auto known = std::ranges::find_if(
            _rows, [&](const Row& row) { return row.number == number && row.table == table; });
        if (known != _rows.end()) {
            records.push_back(known->record);
            continue;
        }
        records.push_back(make());
        std::string text = rows.getColumn(1);
        load(*records.back(), text);
        _rows.push_back({table, number, std::move(text), records.back(), !isOpen()});
    }
    return records;
}

int Database::insert(const char* table, const Ref<rt::Object>& record) {
    std::string text = textOf(*record);
    run("INSERT INTO " + std::string(table) + " (record) VALUES (?)", {text});
    const int number = int(_file->getLastInsertRowid());
    _rows.push_back({table, number, std::move(text), record, !isOpen()});
    return number;
}

int Database::count(const char* table, const char* condition, Values values) {
    // The inner query lets a condition carry its own LIMIT: "true LIMIT 5" counts at most 5.
    auto& rows = prepared(
        "SELECT count(*) FROM (SELECT 1 FROM " + std::string(table) + " WHERE " + condition + ")", values);
    int count = 0;
    while (rows.executeStep()) count = rows.getColumn(0);
    return count;
}

void Database::remove(const char* table, const char* condition, Values values, int butNewest) {
    std::vector<int> numbers;
    auto& rows = prepared("SELECT number FROM " + std::string(table) + " WHERE " + condition, values);
    while (rows.executeStep()) numbers.push_back(rows.getColumn(0));
    // Sorts from the highest number down, and the loop skips the first butNewest: of 3, 9 and 5
    // with butNewest 1, 9 stays while 5 and 3 go. If no more match than are to be kept, nothing is
    // removed.
    std::sort(numbers.rbegin(), numbers.rend());
    for (std::size_t i = std::size_t(butNewest); i < numbers.size(); ++i) {
        run("DELETE FROM " + std::string(table) + " WHERE number = ?", {numbers[i]});
        // A new record may get the same number.
        std::erase_if(_rows, [&](const Row& row) { return row.number == numbers[i] && row.table == table; });
    }
}

}  // namespace kelo::server
