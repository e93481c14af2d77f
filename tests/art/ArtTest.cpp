// Looks over the built assets: what the game would stumble upon only when somebody gets there.
#include "Source.h"
#include "engine/Json.h"

#include <SDL_image.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

namespace {

const fs::path& assets()
{
    static const fs::path folder = fs::path(sourceFolder()) / "build" / "assets";
    return folder;
}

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
    if (value && value->string && std::string_view(value->string) == "frame") return;  // of a sprite sheet
    if (cJSON_IsString(value) && std::string_view(value->valuestring).ends_with(".png")) names.push_back(value->valuestring);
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
        for (const auto& name : names)
            EXPECT_TRUE(fs::exists(file.parent_path() / name) || fs::exists(assets() / name)) << file << " names " << name;
        checked += int(names.size());
    }
    EXPECT_GT(checked, 100);
}

// A touch goes through a picture only where all four bytes are 0.
TEST(Art, NothingIsLeftInTransparentPixels)
{
    for (const char* name : {"TreePlace.png", "Makers_Construction State.png", "station.png", "server_resources/1/2/2/2/1.png",
             "server_resources/1/8/1/1_1.png"}) {
        SDL_Surface* loaded = IMG_Load((assets() / name).c_str());
        ASSERT_TRUE(loaded) << name;
        SDL_Surface* picture = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
        int clear = 0, opaque = 0, dirty = 0;
        for (int y = 0; y < picture->h; ++y)
            for (int x = 0; x < picture->w; ++x) {
                const auto* p = static_cast<const unsigned char*>(picture->pixels) + y * picture->pitch + x * 4;
                if (p[3] == 255) ++opaque;
                if (p[3] == 0) p[0] || p[1] || p[2] ? ++dirty : ++clear;
            }
        EXPECT_EQ(dirty, 0) << name;
        EXPECT_GT(clear, 100) << name;
        EXPECT_GT(opaque, 100) << name;
        SDL_FreeSurface(picture);
        SDL_FreeSurface(loaded);
    }
}

// Drawn wider than its picture, an animal would lose tail or muzzle at a straight edge.
TEST(Art, AnimalsFitIntoTheirPictures)
{
    int checked = 0;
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
        const bool isSheet = file.filename().string().starts_with("1_4_");
        const bool isPet = file.string().find("server_resources/1/12/") != std::string::npos && file.parent_path().filename() == "2";
        if (!isSheet && !isPet) continue;
        SDL_Surface* loaded = IMG_Load(file.c_str());
        ASSERT_TRUE(loaded) << file;
        SDL_Surface* picture = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
        EXPECT_TRUE(isSheet || isWhole(picture, 0, 0, picture->w, picture->h)) << file;
        std::ostringstream text;
        if (isSheet) text << std::ifstream(fs::path(file).replace_extension(".plist")).rdbuf();
        const auto sheet = Json::parse(text.str());
        const cJSON* frames = cJSON_GetObjectItem(sheet.get(), "frames");
        for (const cJSON* frame = frames ? frames->child : nullptr; frame; frame = frame->next) {
            const auto number = [frame](int k) { return cJSON_GetArrayItem(frame, k)->valueint; };
            EXPECT_TRUE(isWhole(picture, number(0), number(1), number(2), number(3))) << file << " " << frame->string;
        }
        SDL_FreeSurface(picture);
        SDL_FreeSurface(loaded);
    }
    EXPECT_GT(checked, 500);
}

TEST(Art, EverySoundCanBePlayed)
{
    ASSERT_EQ(Mix_OpenAudio(32000, AUDIO_S16SYS, 1, 2048), 0) << Mix_GetError();
    const auto effects = filesEnding(".ogg"), music = filesEnding(".mp3");
    EXPECT_GT(effects.size(), 60u);
    EXPECT_EQ(music.size(), 2u);
    for (const auto& file : effects) {
        Mix_Chunk* sound = Mix_LoadWAV(file.c_str());
        EXPECT_TRUE(sound) << file << ": " << Mix_GetError();
        Mix_FreeChunk(sound);
    }
    for (const auto& file : music) {  // by content: what the old names call MP3 is Vorbis
        Mix_Music* track = Mix_LoadMUS_RW(SDL_RWFromFile(file.c_str(), "rb"), 1);
        EXPECT_TRUE(track) << file << ": " << Mix_GetError();
        Mix_FreeMusic(track);
    }
    Mix_CloseAudio();
}
