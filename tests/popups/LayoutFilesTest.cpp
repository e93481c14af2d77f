// Opens every layout file of the game as it stands: a new one is covered as soon as the content holds it. A layout must
// look right by itself: what shows only at times is hidden in the file, and its sample texts are real ones of the game.
#include "Sight.h"
#include "LayoutChecks.h"
#include "PLCustomClassLoader.h"
#include "TestWorld.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/Window.h"

#include <map>
#include <set>

namespace {

namespace fs = std::filesystem;


class LayoutFilesTest : public TestWorld, public ::testing::WithParamInterface<Sight> {
protected:
    LayoutFilesTest() {
        const Sight sight = GetParam();
        EXPECT_TRUE(Window::open(sight.width, sight.height, true, "test"));
        Director::shared()->setFrameSize(static_cast<float>(sight.width), static_cast<float>(sight.height));
        assets = sourceFolder() + "/build/assets/";
        const auto texts = [](const std::string& language) {
            return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read("server_resources/2/4/9/2/wt_local_" + language).value_or("")));
        };
        const Ref<WTMap> english = texts("en"), other = texts(sight.language);
        EXPECT_TRUE(english && other);
        if (english && other)
            for (const auto& [key, text] : *english)
                translated[WTMap::getStringValueForKey(english, key, "")] = WTMap::getStringValueForKey(other, key, "");
    }
    ~LayoutFilesTest() override {
        scene->removeAllChildren();
        Window::close();
    }

    // The sample texts are those of the game, so that each language has its own.
    void translate(Node* node) const {
        if (auto* label = dynamic_cast<Label*>(node))
            if (const auto found = translated.find(label->getString()); found != translated.end()) label->setString(found->second);
        for (const Ref<Node>& child : node->getChildren()) translate(child);
    }

    static std::string rootClassOf(const fs::path& file) {
        const std::string text = Files::read(file.string()).value_or(""), mark = "\"class\":\"";
        const std::size_t from = text.find(mark);
        return from == std::string::npos ? "" : text.substr(from + mark.size(), text.find('"', from + mark.size()) - from - mark.size());
    }
    // The first class named in the file that the game knows but this build does not have yet.
    static std::string missingClassOf(const fs::path& file) {
        const std::string text = Files::read(file.string()).value_or("");
        for (const std::string& name : PLCustomClassLoader::getMissingClasses())
            if (text.find("\"class\":\"" + name + "\"") != std::string::npos) return name;
        return {};
    }

    std::string assets;
    std::map<std::string, std::string> translated;
};

TEST_P(LayoutFilesTest, FitTheirClassesAndTheScreen) {
    // A class may have several looks: each thing it expects must be in one of them.
    struct Looks {
        int files = 0;
        std::map<std::string, int> lacking;
    };
    std::map<std::string, Looks> classes;
    int files = 0;
    for (const auto& entry : fs::recursive_directory_iterator(assets)) {
        if (entry.path().extension() != ".ccbi") continue;
        ++files;
        const std::string file = fs::relative(entry.path(), assets).string();
        std::string root = fs::relative(entry.path().parent_path(), assets).string() + "/";
        if (root == "./") root.clear();
        if (const std::string later = missingClassOf(entry.path()); !later.empty()) {
            std::printf("%s waits for the class %s\n", file.c_str(), later.c_str());
            continue;
        }
        LayoutReader reader;
        Looks& looks = classes[rootClassOf(entry.path())];
        ++looks.files;
        for (const std::string& problem : reader.compare(file, root)) {
            const std::size_t expects = problem.find("the class expects");
            if (expects == std::string::npos) ADD_FAILURE() << problem;
            else ++looks.lacking[problem.substr(expects)];
        }
        const Ref<Node> tree = reader.read(file, root);
        if (!tree) {
            ADD_FAILURE() << file << " cannot be read";
            continue;
        }
        translate(tree);
        // A part of a popup, a cell or a figure stands somewhere on the screen, not in its corner.
        if (tree->getContentSize() != Director::shared()->getWindowSize()) tree->setPosition({10'000, 10'000});
        for (const std::string& problem : LayoutChecks::ofTexts(tree)) ADD_FAILURE() << file << ": " << problem;
    }
    EXPECT_GT(files, 20);
    for (const auto& [name, looks] : classes)
        for (const auto& [what, times] : looks.lacking) EXPECT_LT(times, looks.files) << name << ": " << what;
}

INSTANTIATE_TEST_SUITE_P(Screens, LayoutFilesTest, ::testing::Values(Sight{960, 640, "en"}, Sight{960, 640, "fr"}, Sight{1280, 800, "en"},
                                                                     Sight{1280, 800, "fr"}, Sight{1920, 1080, "en"}, Sight{1920, 1080, "fr"}),
                         [](const auto& sight) { return std::to_string(sight.param.height) + "_" + sight.param.language; });

// What is still to come; the list only ever gets shorter.
TEST(LayoutClassesTest, MissingOnesAreKnown) {
    const std::vector<std::string> missing = PLCustomClassLoader::getMissingClasses();
    RecordProperty("missing", static_cast<int>(missing.size()));
    std::string names;
    for (const std::string& name : missing) names += " " + name;
    std::printf("%zu layout classes of %zu are not built yet:%s\n", missing.size(), PLCustomClassLoader::getClassNames().size(), names.c_str());
    const std::set<std::string> built{"BubbleAnimatedMenu", "PLAlertLayer", "PLBubbleAnimationLayer", "PLBubbleAnimationSprite", "PLControlLayer",
                                      "PLInformationBox", "PLLabelStyle", "PLTreeUI", "PLCropUI", "PLMakerCCB", "PLObstacleUI", "PLDecorationUI", "WTDialogView"};
    for (const std::string& name : missing) EXPECT_FALSE(built.contains(name)) << name;
}

}
