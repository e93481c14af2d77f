/*
 * Picks one of two configuration documents, fills the config object from it and tells the delegate
 * the outcome. start goes through chooseDocument, populate and report in that order and ends early
 * with a failure code when a step yields nothing usable. The delegate and the config object must
 * be set beforehand; without either, start returns and reports nothing. Once the object is loaded,
 * a further start skips the reading and reports again.
 */
#include "VGConfigHandler.h"

#include "VGConfigObject.h"
#include "WTFileUtil.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUtil.h"
#include "engine/Files.h"

namespace {

// "Response"."GlobalConfig", without which a document is of no use.
WTMap* globalConfig(const WTMap* document) {
    const WTMap* response = document ? mapIn(document, "Response") : nullptr;
    return response ? mapIn(response, "GlobalConfig") : nullptr;
}

}

VGConfigHandler::VGConfigHandler(VGConfigHandlerDelegate* delegate) : delegate_(delegate) {}
VGConfigHandler::~VGConfigHandler() = default;

void VGConfigHandler::setConfigObject(VGConfigObject* config) { config_ = config; }

void VGConfigHandler::freeMe() {
    if (config_) config_->freeMe();
}

Ref<WTMap> VGConfigHandler::chooseDocument() {
    const std::string path = WTFileUtil::getDocumentDirectoryPath() + "gameConfig.json";
    const std::string shippedText = Files::read("gameConfig.json").value_or("");
    const Ref<WTMap> shipped = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(shippedText));
    Ref<WTMap> copy;
    if (WTFileUtil::doFileExist(path)) copy = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTFileUtil::getStringFromFile(path)));
    if (const WTMap* global = globalConfig(shipped)) jsonVersion_ = static_cast<float>(WTMap::getDoubleValueForKey(global, "jsonV", 1.2));
    // A document without a version counts as 1. The shipped one needs a higher number to win: 1.3
    // replaces a copy at 1.2, while at equal versions the copy stays.
    const auto version = [](const WTMap* document) { return WTMap::getDoubleValueForKey(globalConfig(document), "version", 1); };
    // A copy that cannot be used counts as missing, or it would fail every start.
    if (globalConfig(copy) && !(globalConfig(shipped) && version(shipped) > version(copy))) return copy;
    // A failed write is just logged, since the shipped document can still be used from memory.
    if (globalConfig(shipped) && !WTFileUtil::writeStringToFile(shippedText, path))
        WTLog::log("\n LOG: the server configuration could not be copied to %s", path.c_str());
    // May be null or lack GlobalConfig; start checks for that.
    return shipped;
}

void VGConfigHandler::start() {
    if (!delegate_ || !config_) return;
    if (config_->isLoaded()) return report();
    const Ref<WTMap> document = chooseDocument();
    if (!globalConfig(document)) return delegate_->configHandlerFailed(this, "k_L_RESPONSE_CODE_100", 100);
    config_->populate(mapIn(document, "Response"));
    // populate returns nothing; without Stores or a storage path it leaves the object unloaded.
    if (!config_->isLoaded()) return delegate_->configHandlerFailed(this, "KG_L_CRITICAL", 3);
    report();
}

void VGConfigHandler::report() {
    // Tested before the closed game, so code 2 wins when both apply.
    if (config_->isForceUpdate() && config_->getAppVersion() > WTUtil::getBundledVersion())
        return delegate_->configHandlerFailed(this, config_->getVersionUpdateText(), 2);
    if (config_->shouldCloseGame()) return delegate_->configHandlerFailed(this, config_->getGameCloseText(), 5);
    delegate_->configHandlerSuccess(this);
}
