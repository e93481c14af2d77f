// The source tables: plain text, one row a line, columns separated by "|", the first line names them.
// Every complaint names file, line and row, for designers edit these files by hand.
#pragma once

#include <filesystem>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct ContentError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Table;

struct Price {
    int currency = 2;   // 1 gems, 2 coins
    int amount = 0;
};

class Row {
public:
    const std::string& text(std::string_view column) const;         // may be empty
    const std::string& filled(std::string_view column) const;       // refuses an empty cell
    int number(std::string_view column, int least = 0, int most = 65535) const;
    double real(std::string_view column) const;                     // 0 or more
    Price price(std::string_view column) const;                     // "10 coins"
    std::vector<Price> prices(std::string_view column) const;       // "500 coins + 10 gems"
    std::vector<std::string> list(std::string_view column, char separator) const; // empty for "-"
    int parse(std::string_view column, const std::string& value, int least, int most) const;

    [[noreturn]] void fail(const std::string& what) const;
    std::string where() const;

private:
    friend class Table;
    const Table* table_ = nullptr;
    int line_ = 0;
    std::vector<std::string> cells_;
};

class Table {
public:
    explicit Table(const std::filesystem::path& file);
    Table(const Table&) = delete;
    const std::vector<Row>& rows() const { return rows_; }
    const std::string& name() const { return name_; }
    bool has(std::string_view column) const { return columns_.contains(std::string(column)); }

private:
    friend class Row;
    std::string name_;
    std::map<std::string, std::size_t, std::less<>> columns_;
    std::vector<Row> rows_;
};

std::string readFile(const std::filesystem::path& file);            // throws ContentError
std::vector<std::string> split(std::string_view text, char separator); // trimmed pieces
