/*
 * Parses JSON text straight into a tree of objects and prints such trees back. Reader moves one
 * position forward over the text; value() and members() call each other for nested containers, and
 * a failure at any depth is passed up and ends the whole read. Writer recurses in the same way
 * into one growing string, but drops just the member it cannot write. Both count levels against
 * Limits::NESTING. Each public call makes its own Reader or Writer; what calls share are the boxes
 * of small numbers, true and false, built on first use.
 */
#include "WTJsonUtil.h"

#include "WTArray.h"
#include "WTBool.h"
#include "WTConversion.h"
#include "WTDouble.h"
#include "WTLog.h"
#include "WTLongLong.h"
#include "WTMap.h"
#include "WTNull.h"
#include "WTString.h"
#include "engine/Limits.h"
#include "engine/Number.h"
#include "engine/Utf8.h"

#include <array>
#include <cfloat>
#include <charconv>
#include <cmath>
#include <optional>

namespace {

bool isDigit(char c) { return c >= '0' && c <= '9'; }

// Most numbers of a saved game are small, and a box never changes: all documents share these, and threads may read them to
// the end of the process.
Ref<WTObject> boxOf(std::int64_t value) {
    // Covers -1 to 255: -1 sits at index 0 and 255 at index 256, while 256 gets a box of its own.
    constexpr std::int64_t FIRST = -1, COUNT = 257;
    static const auto& small = *new const auto([] {
        std::array<Ref<WTObject>, COUNT> boxes;
        for (std::size_t i = 0; i < boxes.size(); ++i) boxes[i] = makeRef<WTLongLong>(static_cast<std::int64_t>(i) + FIRST);
        return boxes;
    }());
    return value >= FIRST && value < FIRST + COUNT ? small[static_cast<std::size_t>(value - FIRST)] : makeRef<WTLongLong>(value);
}

Ref<WTObject> boxOf(bool value) {
    // Indexed by the value itself: false is 0, true is 1. Never deleted, like the small numbers.
    static const auto& both = *new const std::array<Ref<WTObject>, 2>{makeRef<WTBool>(false), makeRef<WTBool>(true)};
    return both[value];
}

class Reader {
public:
    // Starts behind a UTF-8 byte order mark, whose bytes value() would take for no value at all.
    explicit Reader(std::string_view text) : text_(text), at_(text.starts_with("\xEF\xBB\xBF") ? 3 : 0) {}

    // Null when there is no value here.
    Ref<WTObject> value() {
        // next() skips white space but only looks at the character: members(), string() and
        // number() expect at_ to be still on it.
        const char first = next();
        if (first == '{') {
            const auto map = makeRef<WTMap>();
            if (members([&](std::string_view name, WTObject* child) { map->setKeyValue(name, child); })) return map;
            return nullptr;
        }
        if (first == '[') return array();
        if (first == '"') {
            const auto content = string();
            return content ? makeRef<WTString>(*content) : nullptr;
        }
        if (first == '-' || isDigit(first)) return number();
        if (takeWord("true")) return boxOf(true);
        if (takeWord("false")) return boxOf(false);
        // An object and not nullptr, which would mean a failed read. members() recognises it by
        // its class id and leaves it out.
        if (takeWord("null")) return makeRef<WTNull>();
        return nullptr;
    }

    // The members of the value here, with names or without, in the order of the text.
    Ref<WTArray> array() {
        const auto result = makeRef<WTArray>();
        const char first = next();
        // An object gives its values without the names, so a repeated name gives two elements. A
        // lone value such as 5 is read just to see that it parses, and the array stays empty.
        const bool read =
            first == '{' || first == '[' ? members([&](std::string_view, WTObject* child) { result->addValue(child); }) : value();
        return read ? result : nullptr;
    }

private:
    // Expects at_ on the opening bracket. After a failure depth_ is not set back, since the whole
    // read is given up then.
    template <class Put> bool members(Put put) {
        const bool named = text_[at_++] == '{';
        const char end = named ? '}' : ']';
        if (++depth_ > Limits::NESTING) return false;
        // The first round needs anything but the end, later ones a comma. So [] runs no round, and
        // in [1,] the comma starts a round in which value() meets the bracket and fails.
        for (bool first = true; first ? next() != end : take(','); first = false) {
            std::string name;
            if (named) {
                const auto content = next() == '"' ? string() : std::nullopt;
                if (!content) return false;
                // Copied, because reading the child may put another string into content_, which
                // this view can point to.
                name = *content;
                if (!take(':')) return false;
            }
            const Ref<WTObject> child = value();
            if (!child) return false;
            if (child->getCID() != WTClassId::NIL) put(name, child);
        }
        --depth_;
        // A missing comma ends the loop too: in [1 2] the 2 stands here in place of the bracket,
        // and the read fails.
        return take(end);
    }

    // The '\0' at the end fits no token, so callers need no bounds check of their own.
    char here() const { return at_ < text_.size() ? text_[at_] : '\0'; }
    char next() {
        while (at_ < text_.size() && static_cast<unsigned char>(text_[at_]) <= ' ') ++at_;
        return here();
    }
    bool take(char wanted) {
        const bool found = next() == wanted;
        at_ += found;
        return found;
    }
    bool takeWord(std::string_view word) {
        const bool found = text_.substr(at_).starts_with(word);
        if (found) at_ += word.size();
        return found;
    }
    bool takeDigits() {
        const std::size_t start = at_;
        while (isDigit(here())) ++at_;
        return at_ > start;
    }

    // Takes the longest number that is well formed and leaves the rest: of 1.x and of 1e+ only the
    // 1 is taken. What remains is for the caller to accept or refuse.
    Ref<WTObject> number() {
        const std::size_t start = at_;
        at_ += here() == '-';
        if (!takeDigits()) return nullptr;
        const std::size_t whole = at_;
        // Steps over a point that may not be there, and may pass the end by one. The test below
        // therefore looks at whole, and at_ goes back unless digits follow a point.
        ++at_;
        const bool point = whole < text_.size() && text_[whole] == '.' && takeDigits();
        if (!point) at_ = whole;
        if (const std::size_t mantissa = at_; here() == 'e' || here() == 'E') {
            ++at_;
            at_ += here() == '+' || here() == '-';
            if (!takeDigits()) at_ = mantissa;
        }
        const std::string_view digits = text_.substr(start, at_ - start);
        // Up to 15 characters of plain digits, sign included, are sure to fit the integer. Longer
        // ones and those with an exponent go through a double; 1e3 still becomes a WTLongLong of
        // 1000, since it has no point.
        if (at_ == whole && digits.size() <= 15) {
            std::int64_t value = 0;
            std::from_chars(digits.data(), digits.data() + digits.size(), value);
            return boxOf(value);
        }
        double value = 0;
        readNumber(digits, value);
        if (point) return makeRef<WTDouble>(value);
        return makeRef<WTLongLong>(WTConversion::whole(value));
    }

    // The content lives until the next string is read.
    std::optional<std::string_view> string() {
        // Expects at_ on the opening quote. Plain ASCII up to the closing quote is returned as a
        // view of the text itself, without a copy. An escape or a byte from 0x80 on makes content_
        // take over, beginning with what was plain so far.
        const std::size_t start = ++at_;
        while (at_ < text_.size() && text_[at_] != '"' && text_[at_] != '\\' && static_cast<unsigned char>(text_[at_]) < 0x80) ++at_;
        const std::string_view plain = text_.substr(start, at_ - start);
        if (here() == '"') {
            ++at_;
            return plain;
        }
        content_ = plain;
        while (at_ < text_.size()) {
            const char c = text_[at_];
            if (static_cast<unsigned char>(c) >= 0x80) {
                Utf8::append(content_, Utf8::take(text_, at_));
                continue;
            }
            ++at_;
            if (c == '"') return content_;
            if (c != '\\') content_ += c;
            else if (!escape()) return {};
        }
        return {};
    }

    bool escape() {
        // Paired by index: n is at 5 in LETTERS, and MEANINGS has the line feed at 5.
        constexpr std::string_view LETTERS = "\"\\/bfnrt", MEANINGS = "\"\\/\b\f\n\r\t";
        if (at_ == text_.size()) return false;
        const char letter = text_[at_++];
        if (letter == 'u') {
            std::optional<char32_t> c = unit();
            // A high surrogate needs a low one right behind it: D83D and DE00 give 0x10000 +
            // 0xF400 + 0x200 = 0x1F600. A second unit that is no low surrogate is used up as well,
            // and both together become one replacement character.
            if (c && *c >= 0xD800 && *c < 0xDC00 && takeWord("\\u")) {
                const std::optional<char32_t> low = unit();
                if (!low) return false;
                c = *low >= 0xDC00 && *low < 0xE000 ? 0x10000 + ((*c - 0xD800) << 10) + (*low - 0xDC00) : Utf8::REPLACEMENT;
            }
            // What is still a surrogate here stood alone.
            if (c) Utf8::append(content_, *c >= 0xD800 && *c < 0xE000 ? Utf8::REPLACEMENT : *c);
            return c.has_value();
        }
        const std::size_t place = LETTERS.find(letter);
        if (place == LETTERS.npos) return false;
        content_ += MEANINGS[place];
        return true;
    }

    std::optional<char32_t> unit() {
        const std::string_view digits = text_.substr(at_, 4);
        unsigned value = 0;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
        // from_chars stops at the first character that is no hex digit, so fewer than four fail.
        // at_ moves only on success.
        if (digits.size() < 4 || end != digits.data() + 4) return {};
        at_ += 4;
        return value;
    }

    std::string_view text_;
    std::size_t at_;
    int depth_ = 0;
    std::string content_;
};

class Writer {
public:
    std::string text;

    // False, with nothing written, for what JSON cannot hold.
    bool value(const WTObject* object) {
        switch (object->getCID()) {
            case WTClassId::BOOL: text += WTConversion::discrete(object, 0) ? "true" : "false"; return true;
            case WTClassId::INT:
            case WTClassId::INT_U:
            case WTClassId::LONG:
            case WTClassId::LONG_LONG:
            case WTClassId::FLOAT:
            // Integers take the same way as reals, so 5 looks alike from every kind of box, and a
            // WTDouble of 5 is read back as a WTLongLong.
            case WTClassId::DOUBLE: return number(WTConversion::real(object, 0));
            case WTClassId::STRING: string(static_cast<const WTString*>(object)->getValue()); return true;
            case WTClassId::ARRAY:
                return container(
                    '[', ']', *static_cast<const WTArray*>(object), [this](const Ref<WTObject>& element) { return value(element); });
            case WTClassId::MAP:
                return container('{', '}', *static_cast<const WTMap*>(object), [this](const auto& member) {
                    string(member.first);
                    text += ':';
                    return value(member.second);
                });
            default: return false;
        }
    }

    void string(std::string_view content) {
        constexpr std::string_view LETTERS = "btn?fr", HEX = "0123456789abcdef";      // from backspace on
        text += '"';
        // The first byte not yet copied: stretches without escapes are appended in one piece.
        std::size_t written = 0;
        for (std::size_t i = 0; i < content.size(); ++i) {
            // Unsigned, as bytes from 0x80 on could otherwise be negative and pass for control
            // characters.
            const auto c = static_cast<unsigned char>(content[i]);
            if (c >= ' ' && c != '"' && c != '\\') continue;
            text.append(content, written, i - written).append("\\");
            written = i + 1;
            if (c >= ' ') text += content[i];
            else if (c >= '\b' && c <= '\r' && c != '\v') text += LETTERS[c - std::size_t{'\b'}];
            else text.append("u00").append(1, HEX[c >> 4]).append(1, HEX[c & 15]);
        }
        text.append(content, written).append("\"");
    }

private:
    template <class Members, class Write> bool container(char begin, char end, const Members& members, Write write) {
        // Tested before depth_ grows, so exactly as many levels are written as Reader accepts.
        if (depth_ == Limits::NESTING) {
            WTLog::log("\n LOG: a document nests too deep to be read again; what is deeper is left out");
            return false;
        }
        ++depth_;
        text += begin;
        bool first = true;
        for (const auto& member : members) {
            // Taken before the comma, so a refused member goes with its comma, name and colon. If
            // a holds a NaN and b holds 1, the result is {"b":1}: first is still true when b
            // comes.
            const std::size_t before = text.size();
            if (!first) text += ',';
            if (write(member)) first = false;
            else text.resize(before);
        }
        text += end;
        --depth_;
        return true;
    }

    // Whole numbers as such; fractions with six places, very small and very large ones with an exponent.
    bool number(double value) {
        constexpr double LONGEST = 1e63;      // above it a number gets a point and an exponent, and is read as the same real again
        if (!std::isfinite(value)) return false;
        const double size = std::fabs(value);
        // Allows for a tiny rounding error: 1e-17 counts as whole and is written as 0.
        const bool whole = std::fabs(std::trunc(value) - value) <= DBL_EPSILON || std::fabs(std::floor(value) - value) <= DBL_EPSILON;
        std::array<char, 80> digits;
        char* const begin = digits.data();
        char* const limit = begin + digits.size();
        // llround also turns -0.0 into 0. The longest result, 63 digits and a sign, fits the 80
        // characters. Of the fractions, 0.5 gives 0.500000 and 5e-7 gives 5.000000e-07.
        const std::to_chars_result end =
            whole && size < 1e15 ? std::to_chars(begin, limit, std::llround(value))
            : whole && size < LONGEST ? std::to_chars(begin, limit, value, std::chars_format::fixed, 0)
            : whole ? std::to_chars(begin, limit, value, std::chars_format::scientific, 17)
            : size < 1e-6 || size > 1e9 ? std::to_chars(begin, limit, value, std::chars_format::scientific, 6)
            : std::to_chars(begin, limit, value, std::chars_format::fixed, 6);
        text.append(begin, end.ptr);
        return true;
    }

    int depth_ = 0;
};

std::string written(const WTObject* object) {
    Writer writer;
    if (object) writer.value(object);
    // Without the move a member would be copied on return.
    return std::move(writer.text);
}

}

WTMap* WTJsonUtil::createWTMapFromString(std::string_view text) {
    Ref<WTObject> value = Reader(text).value();
    if (!value) return nullptr;
    // Other values that parse, such as [1], give a new empty map. detach() passes the reference
    // held here on to the caller.
    return value->getCID() == WTClassId::MAP ? static_cast<WTMap*>(value.detach()) : new WTMap();
}

WTArray* WTJsonUtil::createWTArrayFromString(std::string_view text) { return Reader(text).array().detach(); }

std::string WTJsonUtil::getStringFromMap(const WTMap* map) { return written(map); }
std::string WTJsonUtil::getStringFromArray(const WTArray* array) { return written(array); }

std::string WTJsonUtil::quoted(std::string_view text) {
    Writer writer;
    writer.string(text);
    return std::move(writer.text);
}
