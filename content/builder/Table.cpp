/*
 * Reads a table file into rows and hands out their cells as checked text, numbers, lists and
 * prices. The Table constructor cuts the file into lines and the lines into cells with split();
 * each Row points back to its Table, through which it finds the index of a column and words its
 * complaints. The typed readers build on text() and parse(), and a cell that breaks their rules
 * ends in a ContentError that names its row.
 */
#include "Table.h"

#include <charconv>
#include <cstdlib>
#include <fstream>
#include <sstream>

namespace {

// The result points into the text given, so it must not outlive it. Dropping "\r" lets files with
// Windows line ends read like the others.
std::string_view trim(std::string_view text)
{
    const auto first = text.find_first_not_of(" \t\r");
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

} // namespace

std::string readFile(const std::filesystem::path& file)
{
    std::ifstream in(file, std::ios::binary);
    std::ostringstream bytes;
    // An empty file is no failure, yet inserting its empty buffer would set the fail bit of the
    // stream; peek() tells the two apart.
    if (!in || (in.peek() != EOF && !(bytes << in.rdbuf())))
        throw ContentError("cannot read " + file.string());
    return bytes.str();
}

std::vector<std::string> split(std::string_view text, char separator)
{
    std::vector<std::string> pieces;
    // "<=" adds a piece after a closing separator and one for an empty text, so the result has at
    // least one piece: "a||" gives "a", "" and "".
    for (std::size_t from = 0; from <= text.size();) {
        const auto to = std::min(text.find(separator, from), text.size());
        pieces.emplace_back(trim(text.substr(from, to - from)));
        from = to + 1;
    }
    return pieces;
}

Table::Table(const std::filesystem::path& file) : name_(file.filename().string())
{
    int number = 0;
    for (const auto& line : split(readFile(file), '\n')) {
        // Skipped lines count too, so that the number is the one an editor shows.
        ++number;
        if (line.empty() || line[0] == '#')
            continue;
        auto cells = split(line, '|');
        if (columns_.empty()) {
            for (std::size_t i = 0; i < cells.size(); ++i)
                columns_[cells[i]] = i;
            continue;
        }
        Row row;
        // Table and line must be set before fail() can be called, for where() reads both. The
        // pointer stays good because a Table cannot be copied.
        row.table_ = this;
        row.line_ = number;
        row.cells_ = std::move(cells);
        // Thanks to this check text() may index the cells with a column's number without looking
        // at their count.
        if (row.cells_.size() != columns_.size())
            row.fail("has " + std::to_string(row.cells_.size()) + " columns, not " + std::to_string(columns_.size()));
        rows_.push_back(std::move(row));
    }
    if (rows_.empty())
        throw ContentError(name_ + " has no rows");
}

std::string Row::where() const
{
    std::string what = table_->name_ + ", line " + std::to_string(line_);
    const auto name = table_->columns_.find("name");
    // The constructor complains about rows with too few cells, and such a row may end before its
    // name.
    if (name != table_->columns_.end() && name->second < cells_.size())
        what += " (" + cells_[name->second] + ")";
    return what;
}

void Row::fail(const std::string& what) const
{
    throw ContentError(where() + ": " + what);
}

const std::string& Row::text(std::string_view column) const
{
    const auto found = table_->columns_.find(column);
    if (found == table_->columns_.end())
        throw ContentError(table_->name_ + " lacks the column \"" + std::string(column) + "\"");
    return cells_[found->second];
}

const std::string& Row::filled(std::string_view column) const
{
    const auto& value = text(column);
    if (value.empty())
        fail("\"" + std::string(column) + "\" is empty");
    return value;
}

int Row::parse(std::string_view column, const std::string& value, int least, int most) const
{
    int number = 0;
    const auto end = value.data() + value.size();
    // from_chars skips no blanks and takes no plus sign, and stop must reach the end: "", "+5" and
    // "12x" are refused, as is a number too large for int.
    const auto [stop, error] = std::from_chars(value.data(), end, number);
    if (error != std::errc() || stop != end || number < least || number > most)
        fail("\"" + std::string(column) + "\" must be a number from " + std::to_string(least) + " to "
             + std::to_string(most) + ", not \"" + value + "\"");
    return number;
}

int Row::number(std::string_view column, int least, int most) const
{
    return parse(column, text(column), least, most);
}

double Row::real(std::string_view column) const
{
    const auto& value = text(column);
    double number = 0;
    const auto end = value.data() + value.size();
    const auto [stop, error] = std::from_chars(value.data(), end, number);
    // Stated as "not within the range" because from_chars also reads "nan", for which every
    // comparison is false.
    if (error != std::errc() || stop != end || !(number >= 0 && number < 1e9))
        fail("\"" + std::string(column) + "\" must be a number of 0 or more, not \"" + value + "\"");
    return number;
}

std::vector<std::string> Row::list(std::string_view column, char separator) const
{
    const auto& value = text(column);
    // split() would turn an empty cell into one empty piece instead of none.
    return value.empty() || value == "-" ? std::vector<std::string>() : split(value, separator);
}

std::vector<Price> Row::prices(std::string_view column) const
{
    // "500 coins + 10 gems" becomes {2, 500} and {1, 10}; an empty cell or "-" gives no price.
    // Amount and currency stand exactly one blank apart, as a second blank would make a third
    // word.
    std::vector<Price> result;
    for (const auto& piece : list(column, '+')) {
        const auto words = split(piece, ' ');
        if (words.size() != 2 || (words[1] != "coins" && words[1] != "gems"))
            fail("\"" + std::string(column) + "\" must be an amount of coins or gems, not \"" + piece + "\"");
        result.push_back({words[1] == "gems" ? 1 : 2, parse(column, words[0], 0, 65535)});
    }
    return result;
}

Price Row::price(std::string_view column) const
{
    const auto all = prices(column);
    if (all.size() != 1)
        fail("\"" + std::string(column) + "\" must be one price");
    return all[0];
}
