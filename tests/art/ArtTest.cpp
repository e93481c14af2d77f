// Looks over the built assets: what the game would stumble upon only when somebody gets there.
#include "Contrast.h"
#include "Source.h"
#include "engine/Json.h"

#include <SDL_image.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

namespace {

// The tests read the built assets and not their sources, so build/assets must be filled before
// they run. The path is put together at the first call and kept until the program ends, so the
// reference stays valid.
const fs::path& assets()
{
    static const fs::path folder = fs::path(sourceFolder()) / "build" / "assets";
    return folder;
}

// Goes through all folders below the assets. The extension counts with its dot and in the case
// given: ".png" finds "a_fine.png" but not "a.PNG". A missing folder makes the iterator throw,
// which fails the test that asked.
std::vector<fs::path> filesEnding(const char* extension)
{
    std::vector<fs::path> found;
    for (const auto& entry : fs::recursive_directory_iterator(assets()))
        if (entry.path().extension() == extension) found.push_back(entry.path());
    return found;
}

// Every text in a layout that is the name of a picture file, also those that its sequences bring in.
void collectPictures(const cJSON* value, std::vector<std::string>& names)
{
    // A member called "frame" is left out with everything below it. Elements of an array and the
    // root have no name, hence the test for null before the comparison.
    if (value && value->string && std::string_view(value->string) == "frame") return;  // of a sprite sheet
    if (cJSON_IsString(value) && std::string_view(value->valuestring).ends_with(".png")) names.push_back(value->valuestring);
    // cJSON hangs the members of an object and the elements of an array on the same child list, so
    // one loop goes down into both.
    for (const cJSON* child = value ? value->child : nullptr; child; child = child->next) collectPictures(child, names);
}

}

TEST(Art, LayoutsNamePicturesThatExist)
{
    int checked = 0;
    for (const auto& file : filesEnding(".ccbi")) {
        std::ostringstream text;
        text << std::ifstream(file).rdbuf();
        const auto layout = Json::parse(text.str());
        ASSERT_TRUE(layout) << file;
        std::vector<std::string> names;
        collectPictures(layout.get(), names);
        // A name may count from the folder of the layout or from the top of the assets; one hit is
        // enough.
        for (const auto& name : names)
            EXPECT_TRUE(fs::exists(file.parent_path() / name) || fs::exists(assets() / name)) << file << " names " << name;
        checked += int(names.size());
    }
    // Without a lower bound the test would also pass if no layout were found or no name collected.
    // Names that occur twice count twice.
    EXPECT_GT(checked, 100);
}

// A touch goes through a picture only where all four bytes are 0.
TEST(Art, NothingIsLeftInTransparentPixels)
{
    for (const char* name : {"TreePlace.png", "Makers_Construction State.png", "station.png", "server_resources/1/2/2/2/1.png",
             "server_resources/1/8/1/1_1.png"}) {
        SDL_Surface* loaded = IMG_Load((assets() / name).c_str());
        ASSERT_TRUE(loaded) << name;
        // RGBA32 puts the bytes in the order red, green, blue, alpha on every machine, so p[3] is
        // the opacity whatever the file holds.
        SDL_Surface* picture = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
        int clear = 0, opaque = 0, dirty = 0;
        for (int y = 0; y < picture->h; ++y)
            for (int x = 0; x < picture->w; ++x) {
                // Rows are pitch bytes apart, which can be more than w * 4.
                const auto* p = static_cast<const unsigned char*>(picture->pixels) + y * picture->pitch + x * 4;
                if (p[3] == 255) ++opaque;
                // Bytes 0 0 0 0 are clear, while 255 255 255 0 is just as invisible but dirty.
                // Half transparent pixels are counted nowhere.
                if (p[3] == 0) p[0] || p[1] || p[2] ? ++dirty : ++clear;
            }
        EXPECT_EQ(dirty, 0) << name;
        // A picture without any transparency would have no dirty pixels either. Both lower bounds
        // make sure that there was something to look at.
        EXPECT_GT(clear, 100) << name;
        EXPECT_GT(opaque, 100) << name;
        SDL_FreeSurface(picture);
        SDL_FreeSurface(loaded);
    }
}

// One pixel stands for the whole face of a bar and of the trough, so this holds for pictures that
// are even around that spot. The contrast has to be at least 3.
TEST(Art, BarsStandOutFromTheirTrough)
{
    const auto faceOf = [](const char* name) {
        SDL_Surface* loaded = IMG_Load((assets() / name).c_str());
        SDL_Surface* picture = loaded ? SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
        EXPECT_TRUE(picture) << name;
        SDL_Color face{};
        // Takes the pixel in the middle column, two thirds of the way down: row 20 of 30. The row
        // is rounded to a whole number before it is multiplied by the pitch, or the offset would
        // land inside a row. SDL_Color has its four bytes in the same order as RGBA32.
        if (picture) std::memcpy(&face, static_cast<char*>(picture->pixels) + picture->h * 2 / 3 * picture->pitch + picture->w / 2 * 4, 4);
        // SDL_FreeSurface accepts null, so a picture that failed to load needs no branch here. Its
        // face stays all 0.
        SDL_FreeSurface(picture);
        SDL_FreeSurface(loaded);
        return face;
    };
    for (const char* bar : {"ui_fill_green.png", "ui_fill_blue.png", "ui_fill_orange.png", "growBarMid.png", "growBarMid_boost.png",
             "hud_xp_middle.png"})
        EXPECT_GE(contrastOf(faceOf(bar), faceOf("ui_trough.png")), 3) << bar;
}

// Large screens show one in the place of the other: the same drawing, only finer. Compared are the mean colours of 8 x 8 fields.
TEST(Art, FinePicturesShowTheSame)
{
    constexpr int SIDE = 8, SMALLEST = 64;             // in smaller ones a single pixel counts for too much
    // Each field has four numbers in a row, red, green, blue and alpha, which makes 256 in all.
    // The size is the shorter side, and stays 0 if the file cannot be read.
    struct Means { int size = 0; std::array<double, SIDE * SIDE * 4> fields{}; };
    const auto meansOf = [](const fs::path& file) {
        Means means;
        std::array<double, SIDE * SIDE> counts{};
        SDL_Surface* loaded = IMG_Load(file.c_str());
        SDL_Surface* picture = loaded ? SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
        SDL_FreeSurface(loaded);
        if (!picture) return means;
        means.size = std::min(picture->w, picture->h);
        for (int y = 0; y < picture->h; ++y)
            for (int x = 0; x < picture->w; ++x) {
                const auto* p = static_cast<const unsigned char*>(picture->pixels) + y * picture->pitch + x * 4;
                // Multiplying before the whole-number division gives a row and a column from 0 to
                // 7. In a picture of 100 x 100 the pixel x = 50, y = 99 has row 7 and column 4, so
                // field 7 * 8 + 4 = 60.
                const int field = y * SIDE / picture->h * SIDE + x * SIDE / picture->w;
                // Colours count only as far as they are seen: a red of 200 with an alpha of 51
                // adds 200 * 51 / 255 = 40. Otherwise the colour of invisible pixels would show up
                // as a difference.
                for (int k = 0; k < 4; ++k) means.fields[field * 4 + k] += k < 3 ? p[k] * p[3] / 255.0 : p[3];
                ++counts[field];
            }
        SDL_FreeSurface(picture);
        // Four numbers share one count, hence i / 4. A picture narrower or lower than 8 pixels
        // leaves some fields without a pixel, and the 1 keeps them from dividing by 0.
        for (std::size_t i = 0; i < means.fields.size(); ++i) means.fields[i] /= std::max(1.0, counts[i / 4]);
        return means;
    };
    int checked = 0;
    for (const auto& file : filesEnding(".png")) {
        const std::string name = file.string();
        const auto ending = name.rfind("_fine.png");
        if (ending == std::string::npos) continue;
        // The partner is found by name alone: "x_fine.png" belongs to "x.png" in the same folder.
        const Means fine = meansOf(file), usual = meansOf(name.substr(0, ending) + ".png");
        // Stands before the check for small pictures, so that these too must be finer than their
        // partners.
        EXPECT_GT(fine.size, usual.size) << name;
        if (usual.size < SMALLEST) continue;
        double most = 0;
        // The worst of the 256 numbers decides, not their average, so a change in one corner is
        // enough to fail. The limit of 20 is about 8 percent of the range of 255.
        for (std::size_t i = 0; i < fine.fields.size(); ++i) most = std::max(most, std::abs(fine.fields[i] - usual.fields[i]));
        EXPECT_LT(most, 20) << name;
        ++checked;
    }
    EXPECT_GT(checked, 200);
}

// Drawn wider than its picture, an animal would lose tail or muzzle at a straight edge.
TEST(Art, AnimalsFitIntoTheirPictures)
{
    int checked = 0;
    // Looks only at the first and the last column of the rectangle, not at its top and bottom. An
    // alpha up to 40 of 255 passes, so a soft edge may touch the border.
    const auto isWhole = [&checked](SDL_Surface* picture, int left, int top, int width, int height) {
        const auto opacity = [picture](int x, int y) {
            return static_cast<const unsigned char*>(picture->pixels)[y * picture->pitch + x * 4 + 3];
        };
        ++checked;
        for (int y = top; y < top + height; ++y)
            if (opacity(left, y) > 40 || opacity(left + width - 1, y) > 40) return false;
        return true;
    };
    for (const auto& file : filesEnding(".png")) {
        // Two kinds are looked at: sheets, whose frames are listed in a .plist of the same name,
        // and single pictures in a folder "2" somewhere below server_resources/1/12.
        const bool isSheet = file.filename().string().starts_with("1_4_");
        const bool isPet = file.string().find("server_resources/1/12/") != std::string::npos && file.parent_path().filename() == "2";
        if (!isSheet && !isPet) continue;
        SDL_Surface* loaded = IMG_Load(file.c_str());
        ASSERT_TRUE(loaded) << file;
        SDL_Surface* picture = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
        // A sheet is not measured as a whole, since its frames decide. The short circuit also
        // keeps it out of the count.
        EXPECT_TRUE(isSheet || isWhole(picture, 0, 0, picture->w, picture->h)) << file;
        std::ostringstream text;
        // Despite its extension the .plist is read as JSON. For a single picture the text stays
        // empty, and the loop below finds no frames.
        if (isSheet) text << std::ifstream(fs::path(file).replace_extension(".plist")).rdbuf();
        const auto sheet = Json::parse(text.str());
        const cJSON* frames = cJSON_GetObjectItem(sheet.get(), "frames");
        for (const cJSON* frame = frames ? frames->child : nullptr; frame; frame = frame->next) {
            // The first four entries of a frame are left, top, width and height, in the order that
            // isWhole takes them. An entry that is absent would be a null pointer here, so each
            // frame needs all four.
            const auto number = [frame](int k) { return cJSON_GetArrayItem(frame, k)->valueint; };
            EXPECT_TRUE(isWhole(picture, number(0), number(1), number(2), number(3))) << file << " " << frame->string;
        }
        SDL_FreeSurface(picture);
        SDL_FreeSurface(loaded);
    }
    EXPECT_GT(checked, 500);
}

// Pictures that fill the screen lose their top on wide ones, and their sides on a tablet. What hangs in the sky must end before that.
TEST(Art, NoScreenCutsSunOrClouds)
{
    constexpr double WIDEST = 21 / 9.0, NARROWEST = 4 / 3.0, CUT_ABOVE = 0.7, SKY = 0.39;
    // The second number is the part of the width, from the left, that is searched.
    for (const auto& [name, open] : {std::pair{"loading_bg.png", 1.0}, std::pair{"story_1.png", 0.48}, std::pair{"story_2.png", 1.0},
             std::pair{"story_4.png", 1.0}, std::pair{"story_5.png", 1.0}, std::pair{"story_6.png", 1.0}}) {   // a house covers the rest
        SDL_Surface* loaded = IMG_Load((assets() / name).c_str());
        ASSERT_TRUE(loaded) << name;
        SDL_Surface* picture = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
        // The sun is recognised by its yellow, about 255, 226, 106 with 2 up or down in green and
        // blue, and a cloud by being nearly white, above 242 in all three. Anything else drawn in
        // these colours within the searched strip counts as well.
        const auto hangs = [picture](int x, int y) {
            const auto* p = static_cast<const unsigned char*>(picture->pixels) + y * picture->pitch + x * 4;
            const bool isSun = p[0] > 250 && std::abs(p[1] - 0xe2) < 3 && std::abs(p[2] - 0x6a) < 3;
            return isSun || std::min({p[0], p[1], p[2]}) > 242;
        };
        // At 1136 x 640 the widest screen shows 1136 / 2.33 = 486 rows and loses 153, of which 0.7
        // are taken at the top: 107. The narrowest shows 853 columns and loses 141 on either side.
        const int top = int((picture->h - picture->w / WIDEST) * CUT_ABOVE), side = int((picture->w - picture->h * NARROWEST) / 2);
        int cut = 0;
        for (int y = 0; y < picture->h * SKY; ++y)
            for (int x = 0; x < picture->w * open; ++x) cut += (y <= top || x <= side || x >= picture->w - 1 - side) && hangs(x, y);
        EXPECT_EQ(cut, 0) << name;
        SDL_FreeSurface(picture);
        SDL_FreeSurface(loaded);
    }
}

// Six horses go a sixth of the way round and begin anew: each must end where the next one began, seen from the same side.
TEST(Art, CarouselTurnsWithoutAJump)
{
    constexpr int HORSES = 6;
    std::ostringstream text;
    text << std::ifstream(assets() / "server_resources/1/1/13/2/decoration1.ccbi").rdbuf();
    const auto layout = Json::parse(text.str());
    const cJSON* sequences = cJSON_GetObjectItem(layout.get(), "sequences");
    ASSERT_TRUE(sequences);
    for (const char* name : {"normal", "bubble"}) {
        const cJSON* keys = cJSON_GetObjectItem(cJSON_GetObjectItem(sequences, name), "keys");
        // Gives the values of the first and the last key of one track, such as "place0.pos"; the
        // value is the second item of a key. The remainder makes horse 0 follow horse 5. If the
        // track is absent cJSON returns null for both, which the assertions report.
        const auto ends = [keys](const char* node, int horse, const char* property) {
            const cJSON* track = cJSON_GetObjectItem(keys, (node + std::to_string(horse % HORSES) + "." + property).c_str());
            const auto value = [track](int k) { return cJSON_GetArrayItem(cJSON_GetArrayItem(track, k), 1); };
            return std::pair{value(0), value(cJSON_GetArraySize(track) - 1)};
        };
        // Reads the number behind the prefix: "horse12.png" gives 12, as atoi stops at the first
        // character that is no digit.
        const auto pictureNumber = [](const cJSON* value) { return std::atoi(cJSON_GetStringValue(value) + std::strlen("horse")); };
        for (int horse = 0; horse < HORSES; ++horse) {
            for (const auto& [node, property] : {std::pair{"place", "pos"}, std::pair{"place", "scale"}, std::pair{"horse", "pos"}}) {
                const cJSON *end = ends(node, horse, property).second, *next = ends(node, horse + 1, property).first;
                ASSERT_TRUE(end && next) << name << " " << node << horse;
                // Places and scales must agree exactly, since any difference would be seen as a
                // jump at each new beginning.
                EXPECT_TRUE(cJSON_Compare(end, next, true)) << name << " " << node << horse << "." << property;
            }
            const cJSON *end = ends("horse", horse, "image").second, *next = ends("horse", horse + 1, "image").first;
            ASSERT_TRUE(end && next) << name << " horse" << horse;
            // The drawings are numbered, and a neighbouring one will do: an end at 12 and a start
            // at 13 pass. In "bubble" up to 4 steps are allowed.
            EXPECT_LE(std::abs(pictureNumber(end) - pictureNumber(next)), std::string_view(name) == "normal" ? 1 : 4) << horse;
        }
    }
}

namespace {

// A sound as a player of 32,000 samples a second gets it: nothing is converted.
class Sound {
public:
    // Has to be the rate with which the mixer was opened, because the count of samples divided by
    // it is taken for seconds.
    static constexpr int RATE = 32000;
    explicit Sound(const fs::path& file)
    {
        Mix_Chunk* chunk = Mix_LoadWAV(file.c_str());  // by content: what the old names call MP3 is Vorbis
        EXPECT_TRUE(chunk) << file << ": " << Mix_GetError();
        if (!chunk) return;
        // Holds only while the mixer is open with 16 bits and one channel, as Sounds does it. Then
        // alen bytes are alen / 2 samples, and dividing by 32768 brings them between -1 and 1.
        const auto* data = reinterpret_cast<const std::int16_t*>(chunk->abuf);
        for (std::size_t i = 0; i < chunk->alen / 2; ++i) samples_.push_back(float(data[i]) / 32768);
        Mix_FreeChunk(chunk);
    }
    double seconds() const { return double(samples_.size()) / RATE; }
    float peak(double from = 0) const
    {
        float most = 0;
        // The start is given in seconds. If it lies behind the end, no sample is looked at and the
        // peak is 0.
        for (std::size_t i = std::size_t(from * RATE); i < samples_.size(); ++i) most = std::max(most, std::abs(samples_[i]));
        return most;
    }
    // In a sound without any audible sample the search runs to the end, so this and silenceBehind
    // both give the whole length.
    double silenceBefore() const { return double(std::find_if(samples_.begin(), samples_.end(), isHeard) - samples_.begin()) / RATE; }
    double silenceBehind() const { return double(std::find_if(samples_.rbegin(), samples_.rend(), isHeard) - samples_.rbegin()) / RATE; }
    // In decibels, the loudest fifth of a second on a small speaker, which gives little below 400 Hz.
    double loudness(double from = 0) const
    {
        constexpr std::size_t WINDOW = RATE / 5;
        // The factor of a simple high-pass filter: 2 * pi * 400 / 32000 is 0.079, which gives
        // 0.927.
        const double keep = 1 / (1 + 2 * M_PI * 400 / RATE);
        std::vector<double> power;
        double before = 0, once = 0, twice = 0, sum = 0, most = 0;
        for (std::size_t i = std::size_t(from * RATE); i < samples_.size(); ++i) {
            const double last = once;
            // The filter runs twice, the second time over the result of the first. Each step needs
            // the previous input, so "last" keeps the old value of "once", and "before" is
            // replaced only at the end.
            once = keep * (once + samples_[i] - before), twice = keep * (twice + once - last), before = samples_[i];
            power.push_back(twice * twice);
            // A running sum: the newest power comes in, and from sample 6401 on the one that left
            // the window goes out. This spares adding up 6400 values for each sample.
            sum += power.back() - (power.size() > WINDOW ? power[power.size() - 1 - WINDOW] : 0);
            most = std::max(most, sum);
        }
        // The small addend keeps the logarithm finite, so silence gives -120. The sum is always
        // divided by a full window, so a sound of a tenth of a second comes out 3 decibels lower
        // than the same one lasting a fifth.
        return 10 * std::log10(most / WINDOW + 1e-12);
    }

private:
    // The limit is about 98 steps of 32768.
    static bool isHeard(float sample) { return std::abs(sample) > 0.003f; }
    std::vector<float> samples_;
};

// The order of the members matters: they are built from top to bottom, and the device must be open
// before the two tunes can be loaded and converted to its format. GoogleTest makes a new fixture
// for each test, so the tunes are decoded each time.
struct Sounds : testing::Test {
    ~Sounds() override { Mix_CloseAudio(); }
    const bool device = Mix_OpenAudio(Sound::RATE, AUDIO_S16SYS, 1, 2048) == 0;
    const Sound farm{assets() / "Ploverly_BGM_128Kbps.mp3"}, evening{assets() / "PloverLyNewBGMusic.mp3"};
};

}

// What plays for hours must not come round every minute, nor play without a pause.
TEST_F(Sounds, TunesAreLongAndRest)
{
    for (const Sound* tune : {&farm, &evening}) {
        EXPECT_GE(tune->seconds(), 180);
        // The pause is part of the file itself, between 27 and 33 seconds at its end.
        EXPECT_NEAR(tune->silenceBehind(), 30, 3);
        EXPECT_LT(tune->silenceBefore(), 0.1);
        EXPECT_LT(tune->peak(), 0.9f);
    }
    // Within one decibel, so that changing from one tune to the other is not heard as a change of
    // volume.
    EXPECT_NEAR(farm.loudness(), evening.loudness(), 1);
}

TEST_F(Sounds, EffectsFitTheMusicAndEndWithoutACrack)
{
    const auto effects = filesEnding(".ogg");
    EXPECT_GT(effects.size(), 60u);
    for (const auto& file : effects) {
        const Sound sound(file);
        EXPECT_LT(sound.peak(), 0.9f) << file;
        // The last 2 milliseconds are 64 samples. A wave that breaks off at a higher level than
        // this is heard as a click.
        EXPECT_LT(sound.peak(sound.seconds() - 0.002), 0.01f) << file;
        // Decibels are logarithms, so the difference is a ratio, and it stays the same if effects
        // and music are turned up together.
        const double aboveMusic = sound.loudness() - farm.loudness();
        EXPECT_GT(aboveMusic, -13) << file;
        EXPECT_LT(aboveMusic, 5) << file;
    }
}

// The lengths are those of the movements that they belong to.
TEST_F(Sounds, WhatMovesSoundsUntilItStands)
{
    const struct { const char* name; double seconds; } movements[] = {
        {"SFX82_Train_Arrive", 15}, {"SFX83_Train_Leave", 13.5}, {"SFX64_TruckEngine_Leave_VBR", 12}, {"loginWheelSpinning", 4}};
    for (const auto& [name, seconds] : movements) {
        const Sound sound(assets() / (std::string(name) + ".ogg"));
        // Only silence at the end is taken off; a pause at the start counts as part of the
        // movement.
        EXPECT_NEAR(sound.seconds() - sound.silenceBehind(), seconds, 0.7) << name;
        if (std::string_view(name).find("Train") != std::string_view::npos) {
            EXPECT_LT(sound.loudness(2), farm.loudness() - 3) << name;   // behind its whistle
        }
    }
}

// They are asked every three seconds, and must not be heard like a clock.
TEST_F(Sounds, BirdsCallWhenTheyLike)
{
    std::vector<double> waits;
    // Only the silence in front of each call is measured. It shifts the call against the regular
    // beat at which it is started.
    for (int k = 1; k <= 6; ++k) waits.push_back(Sound(assets() / ("AmbientBird_" + std::to_string(k) + ".ogg")).silenceBefore());
    std::ranges::sort(waits);
    EXPECT_LT(waits.front(), 0.1);
    EXPECT_NEAR(waits.back(), 2.5, 0.1);
    // Sorted, the six waits must lie more than 0.2 seconds apart, so no two birds answer at the
    // same moment of the beat.
    for (std::size_t i = 1; i < waits.size(); ++i) EXPECT_GT(waits[i] - waits[i - 1], 0.2);
}
