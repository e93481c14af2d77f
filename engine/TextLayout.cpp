/*
 * Turns UTF-8 text into placed glyphs. TextLayout::make decodes the text, makes a Paragraph of
 * each stretch between newlines and breaks them into lines, at smaller and smaller sizes until
 * they fit the box or the size may sink no further. A Paragraph does its costly work once, in its
 * constructor: directions, then runs of one font, level and script, then shaping, each step
 * reading what the former left. Each later try only adds up the stored advances against a new
 * limit. Placing comes last and puts the runs of each shown line in visual order.
 */
#include "engine/TextLayout.h"

#include "engine/Font.h"
#include "engine/Utf8.h"

#include <fribidi.h>
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <string>

namespace {

// Line ends come out as one newline: the \r of \r\n is dropped and the \n taken by the next turn,
// while a \r by itself becomes \n. Other control characters below 0x20, tabs among them, turn into
// spaces.
std::u32string decode(std::string_view text) {
    std::u32string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size();) {
        char32_t c = Utf8::take(text, i);
        if (c == '\r' && i < text.size() && text[i] == '\n') continue;
        if (c == '\r') c = '\n';
        if (c < 0x20 && c != '\n') c = ' ';
        result += c;
    }
    return result;
}

// The figure space 0x2007 is left out, and so is the no-break space 0xa0: neither offers a break,
// and at the end of a line their width counts.
bool isSpace(char32_t c) { return c == ' ' || c == 0x200b || c == 0x3000 || (c >= 0x2000 && c <= 0x200a && c != 0x2007); }
bool isIdeograph(char32_t c) {
    return (c >= 0x2e80 && c < 0xa4d0) || (c >= 0xf900 && c < 0xfb00) || (c >= 0xff00 && c < 0xff61) || (c >= 0x20000 && c < 0x40000);
}
bool staysWithFormer(char32_t c) {
    return std::u32string_view(U"、。，．！？：；）」』】〉》〕ー・…ぁぃぅぇぉっゃゅょァィゥェォッャュョ,.!?:;)]}%").find(c) !=
           std::u32string_view::npos;
}
bool staysWithNext(char32_t c) { return std::u32string_view(U"（「『【〈《〔([{").find(c) != std::u32string_view::npos; }

// A break before a space is refused first, so it falls after the last of several spaces. A space
// then outweighs the punctuation rules: the bracket in "a )" may begin a line. Without a space
// only ideographs, and hyphens or @ if withinWords is set, let a line end.
bool breaksBetween(char32_t before, char32_t after, bool withinWords) {
    if (isSpace(after)) return false;
    if (isSpace(before)) return true;
    if (staysWithFormer(after) || staysWithNext(before)) return false;
    return (withinWords && (before == '-' || before == '@' || before == 0x2010)) || isIdeograph(before) || isIdeograph(after);
}

// Joiners, variation selectors, skin tones, the keycap, tags and combining marks. findRuns keeps
// such a character in the font of its base, as another font would begin another run and the two
// could not be shaped together.
bool isJoined(char32_t c) {   // to the character before it
    return c == 0x200d || (c >= 0xfe00 && c <= 0xfe0f) || (c >= 0x1f3fb && c <= 0x1f3ff) || c == 0x20e3 || (c >= 0xe0020 && c <= 0xe007f) ||
           hb_unicode_combining_class(hb_unicode_funcs_get_default(), c) != HB_UNICODE_COMBINING_CLASS_NOT_REORDERED;
}

// Characters shown in colour unless a text asks otherwise.
bool isEmoji(char32_t c, char32_t next) {
    constexpr std::u32string_view OLDER = U"⌚⌛⏩⏪⏫⏬⏰⏳◽◾☔☕♈♉♊♋♌♍♎♏♐♑♒♓♿⚓⚡⚪⚫⚽⚾⛄⛅⛎⛔⛪⛲⛳⛵⛺⛽✅✊✋✨❌❎❓❔❕❗➕➖➗➰➿⬛⬜⭐⭕";
    // The character that follows decides first: 0xfe0f asks for colour, 0xfe0e for plain text.
    // Below 0x1f000 only the listed ones count, and the test against 0x2300 spares ordinary
    // letters the search.
    return next == 0xfe0f || (next != 0xfe0e && (c >= 0x1f000 ? c < 0x20000 : c > 0x2300 && OLDER.find(c) != OLDER.npos));
}

struct Glyph {
    unsigned id;
    int cluster;               // index of its first character
    float advance, x, y;
};

struct Run {
    int start, end, level;
    Font* font;
    hb_script_t script;
    std::vector<Glyph> glyphs; // as seen from left to right
};

struct Line {
    int start, end;            // without the spaces at its end
    float width;
};

// Lengths are parts of the font size, so that one shaping serves every size that is tried.
class Paragraph {
public:
    // The view does not copy the characters, so they must outlive the paragraph. Both arrays begin
    // with zero for each character; shape fills in those that begin a cluster.
    Paragraph(std::u32string_view text, Font* font) : text_(text), advances_(text.size()), starts_(text.size()) {
        findLevels();
        findRuns(font);
        for (Run& run : runs_) shape(run);
    }

    // Whether every word stayed whole. Where one has a hyphen it may go on in the next line, unless that is not wanted.
    bool breakLines(float limit, std::vector<Line>& lines, bool atHyphens = true) const {
        // Takes as much as fits, then goes back to the last break. With advances of 1 and a limit
        // of 5, "aaa bbb" reaches 6 at its second b, so the lines are 0 to 3 and 4 to 7, both 3
        // wide. A limit of 0 or less breaks nothing. Lines are added to those in the list already,
        // and an empty paragraph adds one empty line.
        const int end = static_cast<int>(text_.size());
        int start = 0;
        bool whole = true;
        do {
            // The last place to break at, and the width up to it without spaces at its end.
            int i = start, chance = start, shown = start, chanceShown = start;
            float width = 0, shownWidth = 0, chanceWidth = 0;
            for (; i < end; ++i) {
                if (i > start && breaksBetween(text_[at(i - 1)], text_[at(i)], atHyphens)) {
                    chance = i;
                    chanceShown = shown;
                    chanceWidth = shownWidth;
                }
                width += advances_[at(i)];
                // A space adds to the width but does not move shown: it counts only once something
                // else follows it on the line, so spaces at the end cannot push a line over the
                // limit.
                if (isSpace(text_[at(i)])) continue;
                // The test i > start leaves at least one character on each line, so even a limit
                // narrower than a glyph gets on. A character without a glyph of its own, such as
                // the i drawn with its f in a ligature, is not cut from the one before.
                if (limit > 0 && width > limit && i > start && starts_[at(i)]) break;
                shown = i + 1;
                shownWidth = width;
            }
            if (i == end) {
                lines.push_back({start, shown, shownWidth});
                return whole;
            }
            if (chance > start) {
                lines.push_back({start, chanceShown, chanceWidth});
                start = chance;
            } else {           // one word longer than the line is cut where it must be
                lines.push_back({start, shown, shownWidth});
                start = i;
                whole = false;
            }
        } while (start < end);
        return whole;
    }

    // In as many lines, each as short as that allows: no lone word ends the text.
    void breakEvenly(float limit, std::vector<Line>& lines) const {
        const auto widest = [](const std::vector<Line>& all) { return std::ranges::max(all, {}, &Line::width).width; };
        std::vector<Line> even, next;
        breakLines(limit, even);
        // Each round sets the limit just below the widest line so far. "aa bb cc d" with advances
        // of 1 and a limit of 8 gives widths 8 and 1; the next round gives 5 and 4; the one after
        // needs three lines, so 5 and 4 stay.
        for (;; even.swap(next)) {
            next.clear();
            const float width = widest(even);
            // A cut word or one more line ends the search. So does a width that no longer shrinks,
            // as with an empty paragraph or a single character wider than the limit; without that
            // test the loop would not end.
            if (!breakLines(std::nextafter(width, 0.0f), next, false) || next.size() > even.size() || widest(next) >= width) break;
        }
        lines.insert(lines.end(), even.begin(), even.end());
    }

    // The glyphs of one line from left to right, beginning at the pen.
    void place(const Line& line, Point pen, float fontSize, std::vector<TextLayout::Glyph>& out) const {
        std::vector<const Run*> order;
        int highest = 0;
        for (const Run& run : runs_)
            if (run.start < line.end && run.end > line.start) {
                order.push_back(&run);
                highest = std::max(highest, run.level);
            }
        // The reordering of the Unicode bidi algorithm, on whole runs: from the highest level
        // down, each stretch of runs at this level or above is turned round. Levels 0 1 2 1 for A
        // B C D give A D C B. The glyphs within a run need no turning, as they are stored from
        // left to right.
        for (int level = highest; level > 0; --level)
            for (auto first = order.begin(); first != order.end();) {
                const auto last = std::find_if(first, order.end(), [level](const Run* run) { return run->level < level; });
                std::reverse(first, last);
                first = last == order.end() ? last : last + 1;
            }
        for (const Run* run : order)
            for (const Glyph& glyph : run->glyphs) {
                // A run may reach over several lines, so each line picks its own glyphs by
                // cluster. The spaces after its end are passed over too and do not move the pen.
                if (glyph.cluster < line.start || glyph.cluster >= line.end) continue;
                out.push_back({run->font, glyph.id, {pen.x + glyph.x * fontSize, pen.y + glyph.y * fontSize}});
                pen.x += glyph.advance * fontSize;
            }
    }

private:
    static std::size_t at(int i) { return static_cast<std::size_t>(i); }

    void findLevels() {
        // Most texts hold nothing that runs from the right.
        if (std::none_of(text_.begin(), text_.end(), [](char32_t c) { return c >= 0x590; })) return;
        const auto length = static_cast<FriBidiStrIndex>(text_.size());
        const auto* characters = reinterpret_cast<const FriBidiChar*>(text_.data());
        std::vector<FriBidiCharType> types(text_.size());
        std::vector<FriBidiBracketType> brackets(text_.size());
        levels_.resize(text_.size());
        fribidi_get_bidi_types(characters, length, types.data());
        fribidi_get_bracket_types(characters, length, types.data(), brackets.data());
        // Neutral, so that the first character with a strong direction decides. When the call
        // fails the levels are emptied, which findRuns reads as level 0 throughout.
        FriBidiParType direction = FRIBIDI_PAR_ON;
        if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &direction, levels_.data()) == 0) levels_.clear();
    }

    void findRuns(Font* font) {
        const int end = static_cast<int>(text_.size());
        for (int i = 0; i < end; ++i) {
            const char32_t c = text_[at(i)], next = i + 1 < end ? text_[at(i + 1)] : 0;
            const int level = levels_.empty() ? 0 : levels_[at(i)];
            Run* last = runs_.empty() ? nullptr : &runs_.back();
            const bool joined = last && (isJoined(c) || text_[at(i - 1)] == 0x200d);
            hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), c);
            const bool common = script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED;
            // A space stays in the wanted font where that has one, so that it does not split a run
            // or bring in the width of another font's space.
            Font* chosen = joined ? last->font : isSpace(c) && font->has(' ') ? font : Font::forCharacter(c, isEmoji(c, next), font);
            // Digits, spaces and punctuation belong to no script and take that of the run before
            // them. A run that begins with such a character, as "(abc" does, takes the script of
            // the first letter that joins it.
            if (last && common) script = last->script;
            if (last && last->font == chosen && last->level == level && (last->script == script || last->script == HB_SCRIPT_COMMON)) {
                last->end = i + 1;
                last->script = script;
            } else {
                runs_.push_back({i, i + 1, level, chosen, script, {}});
            }
        }
    }

    void shape(Run& run) {
        // One buffer serves all calls, so they must not overlap. Clearing drops direction, script
        // and language as well, which is why they are set anew for each run.
        static hb_buffer_t* buffer = hb_buffer_create();
        hb_buffer_clear_contents(buffer);
        // The whole text is handed over with the run as a part of it: the shaper sees the
        // neighbours, which matters to letters that join, and its clusters are indices into text_
        // rather than into the run.
        hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text_.data()), static_cast<int>(text_.size()),
                            static_cast<unsigned>(run.start), run.end - run.start);
        hb_buffer_set_direction(buffer, run.level & 1 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_buffer_set_script(buffer, run.script);
        hb_buffer_set_language(buffer, hb_language_get_default());
        hb_shape(run.font->shaper(), buffer, nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, nullptr);
        const float unit = run.font->unit();
        run.glyphs.reserve(count);
        for (unsigned i = 0; i < count; ++i) {
            const hb_glyph_position_t& position = positions[i];
            // After shaping, codepoint holds the number of the glyph in the font, no longer the
            // character.
            const Glyph glyph{infos[i].codepoint, static_cast<int>(infos[i].cluster), static_cast<float>(position.x_advance) * unit,
                              static_cast<float>(position.x_offset) * unit, static_cast<float>(position.y_offset) * unit};
            // Several glyphs may share a cluster, so their advances are summed at its first
            // character. The other characters of the cluster keep 0 and are no place to cut a
            // word.
            advances_[infos[i].cluster] += glyph.advance;
            starts_[infos[i].cluster] = true;
            run.glyphs.push_back(glyph);
        }
    }

    std::u32string_view text_;
    std::vector<FriBidiLevel> levels_;
    std::vector<Run> runs_;
    std::vector<float> advances_;   // by character; 0 for those drawn with the one before
    std::vector<bool> starts_;      // characters a line may begin with
};

// A text that does not fit is drawn smaller: down to READABLE also for a word that would be broken, below it only to show all.
constexpr float READABLE = 14, SMALLEST = 8;

float share(Align align) { return align == Align::Start ? 0 : align == Align::Center ? 0.5f : 1; }

}

TextLayout TextLayout::make(std::string_view text, Font* font, float fontSize, Size box, Align horizontal, Align vertical) {
    TextLayout result;
    result.size = box;
    result.fontSize = fontSize;
    // Written this way round, the test also catches a size that is not a number. The result then
    // has the wanted box and no glyphs.
    if (!font || !(fontSize > 0)) return result;
    const std::u32string characters = decode(text);
    std::vector<Paragraph> paragraphs;
    // A newline at the end leaves an empty last paragraph, and an empty text is one empty
    // paragraph; each still takes a line.
    for (std::u32string_view rest = characters;;) {
        const std::size_t end = rest.find(U'\n');
        paragraphs.emplace_back(rest.substr(0, end), font);
        if (end == std::u32string_view::npos) break;
        rest.remove_prefix(end + 1);
    }

    std::vector<Line> lines;
    std::vector<std::size_t> owners;   // the paragraph of each line
    float lineHeight = 0, widest = 0;
    std::size_t shown = 0;
    for (;;) {
        lines.clear();
        owners.clear();
        bool whole = true;
        for (std::size_t i = 0; i < paragraphs.size(); ++i) {
            whole &= paragraphs[i].breakLines(box.width / fontSize, lines);
            owners.resize(lines.size(), i);
        }
        lineHeight = font->lineHeight() * fontSize;
        widest = 0;
        for (const Line& line : lines) widest = std::max(widest, line.width * fontSize);
        // The last line may reach over the edge a little, as its lower part is mostly air.
        const float room = box.height > 0 ? std::max(1.0f, box.height / lineHeight + 0.3f) : static_cast<float>(lines.size());
        shown = static_cast<std::size_t>(std::min(room, static_cast<float>(lines.size())));
        result.cut = shown < lines.size() || (box.width > 0 && widest > box.width + 0.5f);
        const float smallest = result.cut ? SMALLEST : READABLE;
        if ((whole && !result.cut) || fontSize <= smallest) break;
        // Steps of a point, or of a 64th above size 64. The size halts at READABLE on its way
        // down, so 14.5 is followed by 14 and not 13.5, and only a text that is still cut goes on
        // to SMALLEST. A wanted size below these bounds is tried once and kept.
        fontSize = std::max(fontSize - std::max(1.0f, fontSize / 64), fontSize > READABLE ? READABLE : SMALLEST);
    }
    // Only where some paragraph was wrapped. Evening adds no lines to a paragraph, so owners and
    // shown, counted above, still hold.
    if (!result.cut && horizontal == Align::Center && lines.size() > paragraphs.size()) {
        lines.clear();
        for (const Paragraph& paragraph : paragraphs) paragraph.breakEvenly(box.width / fontSize, lines);
    }
    result.fontSize = fontSize;
    if (box.width <= 0) result.size.width = std::ceil(widest);
    if (box.height <= 0) result.size.height = std::ceil(static_cast<float>(lines.size()) * lineHeight);

    const float height = static_cast<float>(shown) * lineHeight;
    // The upper edge of the text, with y running up. Start leaves it at the top of the box; 40
    // points of text centred in 100 begin at 70.
    const float top = result.size.height - (result.size.height - height) * share(vertical);
    float left = result.size.width, right = 0;
    for (std::size_t i = 0; i < shown; ++i) {
        const float width = lines[i].width * fontSize, x = (result.size.width - width) * share(horizontal);
        const float y = top - static_cast<float>(i) * lineHeight - font->ascent() * fontSize;
        paragraphs[owners[i]].place(lines[i], {x, y}, fontSize, result.glyphs);
        left = std::min(left, x);
        right = std::max(right, x + width);
    }
    result.bounds = {left, top - height, std::max(0.0f, right - left), height};
    return result;
}
