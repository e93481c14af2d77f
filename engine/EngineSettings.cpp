#include "engine/EngineSettings.h"

#include "engine/Dictionary.h"
#include "engine/Files.h"

namespace {

std::string file() { return Files::writablePath() + "engine.settings"; }

// The file is tiny and seldom asked for: it is read anew each time, so nothing can be out of date.
Ref<Dictionary> load() {
    const auto text = Files::read(file());
    Dictionary* stored = text ? Dictionary::createFromJson(*text) : nullptr;
    return stored ? stored : Dictionary::create();
}

}

bool EngineSettings::getBool(std::string_view key, bool fallback) {
    return load()->text(key, fallback ? "true" : "false") == "true";
}

void EngineSettings::setBool(std::string_view key, bool value) {
    const Ref<Dictionary> settings = load();
    settings->setText(key, value ? "true" : "false");
    Files::write(file(), settings->toJson());
}
