// The world of tests that need the game's content: files, application facts and digests as the Java side answers
// them, and the catalogue out of the shipped databases.
#pragma once

#include "TestWorld.h"

#include "PLControlLayer.h"
#include "PLVGStores.h"
#include "VGLoadUtil.h"
#include "VGObject.h"
#include "WTFileUtil.h"
#include "WTUserDefaults.h"

#include <functional>
#include <stdexcept>
#include <string_view>

class GameWorld : public TestWorld {
protected:
    static constexpr const char* CORE = "com/orv/wintrel/core/WTJCoreHelper";
    static constexpr const char* HELPER = "com/orv/wintrel/modules/UtilHelper";

    GameWorld() {
        namespace fs = std::filesystem;
        WTFileUtil::setExternalWriteablePath(folder);
        fs::create_directories(folder + "document");
        const auto path = [](const Java::Arguments& arguments, std::size_t which = 0) {
            return std::get<std::string>(arguments.at(which));
        };
        const auto answer = [](const char* method, Java::StandIn with) { Java::standIn(CORE, method, std::move(with)); };
        answer("doFileExist", [=](const Java::Arguments& a) { return fs::exists(path(a)); });
        answer(
            "createDirectoryStructure", [=](const Java::Arguments& a) { return fs::create_directories(path(a)) || fs::exists(path(a)); });
        answer("deleteFileAtPath", [=](const Java::Arguments& a) { return Files::exists(path(a)) && fs::remove(path(a)); });
        answer("copyFile", [=](const Java::Arguments& a) { return transfer(path(a), path(a, 1), false); });
        answer("moveFile", [=](const Java::Arguments& a) { return transfer(path(a), path(a, 1), true); });
        answer("moveAssetsFileToExternalAssets", [=, this](const Java::Arguments& a) {
            return transfer(assets() + path(a), folder + "assets/" + path(a), false);
        });
        Java::standIn(HELPER, "getAppVersion", [](const Java::Arguments&) { return 1.5f; });
        Java::standIn(HELPER, "getDevicePlatform", [](const Java::Arguments&) { return 2; });
        Java::standIn(HELPER, "getGameConfigurations", [this](const Java::Arguments&) { return application; });
        Java::standIn(HELPER, "calculateSHA256",
            [=](const Java::Arguments& a) { return "digest" + std::to_string(std::hash<std::string>()(path(a))); });
    }
    ~GameWorld() override { WTUserDefaults::purge(); }

    static std::string assets() { return sourceFolder() + "/build/assets/"; }

    // Reads the three shipped stores; what the game itself does when it starts.
    static bool loadCatalogue() {
        for (int store = 1; store <= 3; ++store) {
            transfer(assets() + std::to_string(store) + ".sqlite", VGLoadUtil::getStorePathForId(store), false);
            if (PLVGStores::populate(store) != 1) return false;
        }
        return true;
    }

    // Finds what a layout's class holds, by the member's name. One that is missing ends the test and is named.
    static Node* memberOf(Node* root, std::string_view name) {
        if (Node* found = findMember(root, name)) return found;
        throw std::runtime_error(root ? "no member is called " + std::string(name) : std::string(name) + " was looked for in nothing");
    }
    static Node* findMember(Node* root, std::string_view name) {
        if (!root || root->getMemberName() == name) return root;
        for (const Ref<Node>& child : root->getChildren())
            if (Node* found = findMember(child, name)) return found;
        return nullptr;
    }
    // The HUD's part of this name, when the player can see it.
    static Node* onHud(std::string_view name, Node* root = PLControlLayer::sharedControlLayer(true)) {
        if (root->getMemberName() == name) return root->isShown() ? root : nullptr;
        for (const Ref<Node>& child : root->getChildren())
            if (Node* found = onHud(name, child)) return found;
        return nullptr;
    }

    // What the Java side hands over as the application's configuration.
    std::string application = R"({"game_id":7,"app_key":"k","game_code":"SN","game_name":"Farm","game_server_url":"https://game.test/",
        "social_server_url":"https://social.test/","game_log_server_url":"https://log.test/","in_app_log_server_url":"https://shop.test/"})";

private:
    static bool transfer(const std::string& from, const std::string& to, bool move) {
        namespace fs = std::filesystem;
        std::error_code error;
        fs::create_directories(fs::path(to).parent_path(), error);
        if (move) fs::rename(from, to, error);
        else fs::copy_file(from, to, fs::copy_options::overwrite_existing, error);
        return !error;
    }
};
