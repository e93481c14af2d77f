/*
 * Turns server answers into pages of message models and keeps them by page number for
 * PLMessageScene. The saved messages are read from a file as raw text, apart from these pages.
 */
#include "PLMessageController.h"

#include "PLMessageModel.h"
#include "WTArray.h"
#include "WTFileUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTMapI.h"

PLMessageController::PLMessageController() : pages_(makeRef<WTMapI>()) {}
PLMessageController::~PLMessageController() = default;

void PLMessageController::loadFromServer(const WTMap* answer) {
    const Ref<WTArray> page = makeRef<WTArray>();
    const auto* messages = answer ? answer->getValueForKey<WTArray>("messages") : nullptr;
    for (std::size_t i = 0; messages && i < messages->count(); ++i) {
        const auto* entry = messages->getValueAtIndex<WTMap>(i);
        if (!entry) continue;
        const Ref<PLMessageModel> message = makeRef<PLMessageModel>();
        message->populate(entry);
        page->addValue(message);
    }
    // The page is stored even when it holds no messages, and replaces an earlier one of that
    // number. An answer without a number goes to page 0, the one that the list shows.
    pages_->setKeyValue(WTMap::getIntValueForKey(answer, "page_number", 0), page);
}

WTArray* PLMessageController::getMessages(int page) const { return pages_->getValueForKey<WTArray>(page); }
std::string PLMessageController::getMessages() const {
    return WTFileUtil::getStringFromFile(WTFileUtil::getDocumentDirectoryPath() + "messages.json");
}

// Only logs the reply's size, yet returns true, on which the detail page closes. The message must
// not be null.
bool PLMessageController::replyMessage(const PLMessageModel* message, const std::string& reply) {
    WTLog::log("\n LOG: a reply of %zu bytes to player %d stays here", reply.size(), message->getSenderUserId());
    return true;
}
