// What play writes into the labels of the layouts: for each the longest of its kind.
#pragma once

#include "PLUtil.h"
#include "Source.h"
#include "engine/Files.h"
#include "engine/Utf8.h"

#include <map>
#include <optional>
#include <sstream>
#include <string>
#include <vector>

// A label is found by its member name, or by "Layout.member" where the name holds something else elsewhere. Words in
// capitals stand for the longest of what the tables hold, or for a text of the game, whose places take what follows;
// of several texts with / between them counts the longest. A name has up to 20 letters; a server writes TITLE and WORDS.
struct FilledText { const char *text, *labels; };
// Each row pairs a text with the labels that take it, divided by spaces. Neighbouring string
// literals are joined without a gap, so a continued list starts with a space; without it, two
// names would merge into one that fits no label. A name given in two rows takes the text of the
// later row.
constexpr FilledText FILLED_TEXTS[] = {
    {"NAME",
        "userNameLabel userNameText userLabel_ userNameTextLabel profileNameLbl_ neighborNameLabel winnerLabel farmName_ fromName helperName_ buyerNameLabel_"
        " leftFrindNameLabel_ rightFrindNameLabel_ PLReadSocialMessagePopUp.popUpTitleLbl_"},
    {"RSSHOP_TITLE_POSTFIX NAME", "PLRoadSideShop.titleLabel_"}, {"SOCIAL_MSG_UNFRIEND_BODY_TEXT NAME", "PLUnfriendConfirm.descLabel"},
    {"SOCIAL_MSG_CANNED_MSG_TEXT NAME GOOD", "messageStrLbl_ chatLabelTop_ replyChatLabelTop_ messageStringLbl_"},
    {"SOCIAL_CANNED_MSG_OK_TEXT NAME GOOD", "messageReplyStringLbl_ chatLabelBottom_ replyChatLabelBottom_"},
    {"maximilian.wagnerson@sunflower-valley.example", "emailTextLabel"}, {"M4WXQ7NK", "inviteCodeValueLabel_"},
    {"INVITE_FRIENDS_MY_CODE_TEXT M4WXQ7NK", "myInviteCodeLabel_"}, {"INVITE_REWARD_INCENTIVE_TEXT 25 10", "inviteRewardLabel_"},

    {"GOOD",
        "itemNameLabel_ itemNameLabelS_ PLNewspaperCell.itemNameLabel PLItemSaleLayer.lblTitle itmRewardLabel1_ itmRewardLabel2_ itemRewardLabel1_"
        " itemRewardLabel2_"},
    {"GOOD x10", "ingrediantItemNameLabel"},
    {"THING", "itemNameLabel makerNameLabel speedUpTitleLabel cell1_itemTitleLabel cell2_itemTitleLabel cell3_itemTitleLabel"},
    {"DECORATION", "decoTitleLable_ KVDiscountPopUp.itemNameLabel"},
    {"ABOUT", "itemDescLabel giftDescriptionLbl_ giftTitleLbl_ giftTitleLblR_"},
    {"ABOUT BOOSTUP_PRODUCT_DESCRIPTION 59 MINUTE_TEXT", "PLInformationBox.descLabel"},
    {"GIFT_DELIVER_TEXT GIFT", "PLGiftPurchasedThanksPopUp.giftDescriptionLbl_"},
    {"TEXT_CUSTOM_ITEM_DETAIL_FREE_ITEM THING", "lblDesFreeItem"}, {"GOAL", "achievementNameLabel questNameLabel"},
    {"TASK", "questDescLabel"}, {"HINT", "hintLabel"}, {"SAYS", "PLVisitorLayer.dialoglbl_"},
    {"PACK", "titleLabelCell1 titleLabelCell2 titleLabelCell3"},
    {"PRICE",
        "itemPriceLabelCell1 itemPriceLabelCell2 itemPriceLabelCell3 lblOrgPrice lblOfferPrice discountPriceLbl_ originalPriceLabel discountPriceLabel"
        " origPriceLbl offPriceLbl"},
    {"A_VALUE_NOW_ONLY_TEXT 1,234.99", "actualPriceLbl_"},

    {"TITLE",
        "eventName_ lblTitle_ PLLevelOfferPopUp.lblTitle PLUserMessagePopUp.titleLable_ PLEventIntroPopUp.titleLabel_ PLEventDetailPopUp.titleLbl_"
        " PLNewsCell.titleLbl discountLbl lblDiscount appTitleLabel pkgLbl WTDialogView.title_ PLMessageBox.titleLabel_ messageTitle_"},
    {"WORDS",
        "smallDescLable_ largeDescLable_ lblDes eventRewardLabel_ eventSummaryLabel_ rewardSummaryLabel_ finalRankLabel_ PLAwardsPopup.message_ message_detail"
        " PLMessageDetail.detailLabel PLNewsCell.descLbl PLCommunityCell.descLbl PLCustomOfferCell.descLbl PLAlertLayer.messageLabel_ PLMessageBox.messageLabel_ WTDialogView.message_ messageLable_"},
    {"BUTTON",
        "lblLater PLUserMessagePopUp.confirmButtonLabel_ likeLbl PLNativeAdCell.actionLabel leftButtonLabel_ centerButtonLabel_ rightButtonLabel_"},

    {"123,456,789", "coinsCountLabel gemsCountLabel currencyStatLabel"}, {"123,456 / 123,456", "experienceLabel subTaskStatusLabel"},
    {"1,234,567", "trainPointsLabel eventPointsLabel"},
    {"1,234,567", "truckDeliveriesCount_ playerVisitsCount_ rssMaxRevenueCount_ followCount_ likeCount_ trainPoints_"},
    {"123456", "rankLabel"}, {"99", "levelLabel levelLabel_ neighborLevelLabel_ xpLevelLabel"}, {"LEVEL_UP_UI_MESSAGE 99", "newLevelLabel"},
    {"12,500",
        "noGemsLabel noCoinsLabel itemValueLabelCell1 itemValueLabelCell2 itemValueLabelCell3 itemOfferRateValueLabelCell1 itemOfferRateValueLabelCell2"
        " itemOfferRateValueLabelCell3 gemsCountLbl_ PLStarterPackPopUp.coinsCountLbl_ PLOfferPopUp.gemsLabel PLOfferPopUp.coinsLabel"
        " coinsCountLbl_ discountedCoinsCountLbl_ discountedCoinsLabel_ pricelbl_ discountedPricelbl_ itemPriceLabel itemOriginalPriceLabelS_ itemDiscountPriceLabelS_"
        " itemActualPrice_ itemDicountPrice_ puchaseButtonPrice_ specialCellCoinsCountLabel_ salePriceLabel_ coinsCountLabel_ salePriceLbl_ missingLabel currencyRewardCount_ priceLabel"},
    {"12,500", "bucksCount_ coinsCount_ lblPrice priceLabel1 outputSlotBuyPriceLabel"},
    {"+12,500", "itemOneCount itemTwoCount creditItemLabel1_ creditItemLabel2_ creditItemLabel3_"},
    {"x12,500", "lblItemOne lblItemTwo lblItemThree lblItemFour"}, {"1,250", "XPsCountLbl_ trainXpCountLbl_ xpLabel"},
    {"999",
        "leftItemCountLbl_ rightItemCountLbl_ item1_countLabel item2_countLabel item3_countLabel ingrediantItemInventoryCount1 ingrediantItemInventoryCount2"
        " ingrediantItemInventoryCount3 ingrediantItemInventoryCount4 orderItemsAvailableCountLabel_ itmInvntryCntLabel_ statusLeftLabel upgradeVal speedUpPriceLabel"
        " ticket1Count_ ticket2Count_ ticket3Count_ ticket4Count_ unreadMsgCountLabel PLGiftPaperLayer.gemsCountLbl_ gemsCountLblR_ currencyLabel voucherCountLbl_ trainVoucherLbl_"
        " trainPointsCountLbl_ pricelbl1_ pricelbl2_ pricelbl3_ lblHeld"},
    {"/999", "statusLabel"}, {"999 / 999", "capacityStatusLabel_ filledLabel questStatusLabel"},
    {"x 999",
        "itemCount_ itemQuantityLabelS_ itemCountLabel_"
        " quantitylbl_ lblQuantity itemsCountLabel_ PLRoadSideItemSelectionPanel.itemCountLabel itmRewardCount1_ itmRewardCount2_ itemRewardCount1_ itemRewardCount2_"},
    {"x 12,500", "PLResourceNeededCell.item1_countLabel PLResourceNeededCell.item2_countLabel PLResourceNeededCell.item3_countLabel"},
    {"12,500X", "itemCountLbl"},
    {"99",
        "itemQuantityLabel requiredItemsAvailableCountLabel1_ requiredItemsAvailableCountLabel2_ requiredItemsAvailableCountLabel3_ boostUpPriceLabel"
        " cardInventoryCountLbl_ cardInventoryCountLblR_ giftCardCountLbl_ gemCountLbl coinCountLbl countBubbleLabel unreadCountLbl_ notificationLabel_ needyNotificationLabel_ friendNotificationLabel_"
        " bubbleLabel treeBubbleLabel makerBubbleLabel animalBubbleLabel containerBubbleLabel decorationBubbleLabel inventoryCountLabel currencyVal_ speedUpCostLbl_ priceLabel_"
        " freeAdPriceLabel gemsAdCostLabel_ gemsCostLabel_ ticket1Price_ ticket2Price_ ticket3Price_ ticket4Price_ countLbl_ countLable_ pricelbl"},
    {"/99",
        "ingrediantItemRequiredCount1 ingrediantItemRequiredCount2 ingrediantItemRequiredCount3 ingrediantItemRequiredCount4 orderItemsCountLbl_ itmReqCntLbl_ cardRequiredCountLbl_"
        " cardRequiredCountLblR_ requiredItemsCountLabel1_ requiredItemsCountLabel2_ requiredItemsCountLabel3_"},
    {"99/99", "PLShopCell.itemCountLabel msgCountLbl_"},
    {"x99", "PLShopCell.ticket1Count_ PLShopCell.ticket2Count_ PLShopCell.ticket3Count_ PLShopCell.ticket4Count_ factorLabel"},
    {"+1,250", "cell1_itemValueLabel cell2_itemValueLabel cell3_itemValueLabel"}, {"+99", "timeBonusLbl_"},
    {"-99%",
        "percentDiscountLabel discountPercentLbl_ itemSaleLabel_ itemOfferRateLabelS_ itemOfferRateLabelCell1 itemOfferRateLabelCell2 itemOfferRateLabelCell3"},
    {"- 99 -", "PLGiftPaperLayer.pageTitleLbl_ pageTitleLblR_"}, {"-99/99-", "pageNoLabel_"}, {"SHOP_SALE_TEXT 99 %", "salePercentLbl_"},
    {"STORAGE_LABEL 999", "storageVal"}, {"PEDLER_STATUS_TEXT 999", "statuslbl_"},
    {"PEDLER_TIMER_TEXT 23:59:59", "PLPeddlerPopUp.timerLbl_"}, {"EVENT_REWARD_COUNT_LABEL 999", "rewardCount_"},
    {"EVENT_SHARE_AND_EARN 99", "facebookShareLabel_"}, {"EVENT_TIME_LEFT_TEXT \u00a0", "timeTitleLbl_"},
    {"NEED_TEXT 99 FRIENDS_TO_UNLOCK", "unlockMessageLabel_"}, {"UNLOCK_AT_LEVEL_WITH_NEW_LINE 99", "lockItemLabel_"},
    {"NOT_ENOUGH_CURRENCY VOUCHER_TEXT", "PLNotEnoughCurrency.messageLabel"},
    {"BUY_MORE_CURRENCY VOUCHER_TEXT", "PLNotEnoughCurrency.buttonLabel"},

    {"23:59:59",
        "timeLabel eventTimeLbl_ starterPackTimeLbl_ offerPackTimeLbl_ multiPackTimeLbl_ bannerTimeLabel boostUpTimeLabel timerLabel_ timerLabelS_"
        " trainTimeLbl_ trainTimerLbl_"},
    {"23 HOUR_TEXT 59 MINUTE_TEXT",
        "speedUpRemainingTimeLabel timeLabel_ PLInformationBox.timeLabel timeLeft_ freeAdTimerLabel adTimerLabel_"},
    {"29 DAYS_TEXT 23:59:59", "timerLbl_"}, {"29d 23h 59m", "eventTimer_"}, {"30 SEPTEMBER 2026 à 23:59", "msgTimeLabel"},
    {"WEDNESDAY 30 SEPTEMBER 2026", "dateLabel_"},

    {"MESSAGE_USE_LAST_CROP/MESSAGE_SELL_LAST_CROP", "PLUseLastCrop.descLabel"},
    {"MYSTERY_BOX_UNLOCK_POP_DESCR/MYSTERY_BOX_UNLOCK_POP_DESCR_MOVIE", "descplbl_"},
    {"USER_NAME", "PLAlertLayer.userNameLabel PLGuestLoginUI.userNameLabel"}, {"NOT_ENOUGH_VOUCHERS", "PLNotEnoughCurrency.label_"},
    {"WARNING_LABEL", "PLUseLastCrop.titleLabel PLUnfriendConfirm.titleLabel"},
    {"BARN_FULL_DESC/SILO_FULL_DESC", "PLStorageFullPopUpLayer.descLabel"}, {"UPGRADE_LABEL/BARN_UI_TITLE/SILO_UI_TITLE", "tickLabel"},
    {"TEXT_RECOVER GAME", "PLRecoverGamePopUp.titleLabel"}, {"TEXT_CREDITS", "PLCreditsPopUp.titleLabel"},
    {"FINISH_NOW_LABEL/GROW_INSTANTLY/FINISH_NOW", "speedUpButtonTextLabel"}, {"KEY_BOOSTING/KEY_BOOST", "boostUpLabel"},
    {"WAITING", "outputWaitingLabel1 outputWaitingLabel2 outputWaitingLabel3"},
    {"INAPP_CREDIT_POPUP_MSG/TEXT_SPECIAL_OFFER_PURCHASED", "gemRewardMsg_"}, {"LOADING", "loadingLabel_ WTIndicatorView.status_"},
    {"ACHIEVEMENT_COMPLETE", "PLQuestsCell.doneLabel"}, {"NEW_TEXT", "newNotificationLabel_ PLSocialItemCell.notificationLabel_"},
    {"FEATURE_UNDER_MAINTAINANCE", "noRecordLabel_"}, {"GIFT_PURCHASE_TITLE", "PLGiftConfirmationPopUp.purchaseTitleLbl_"},
    {"STORAGE_LABEL", "storageLabel"}, {"TIME_BONUS_TEXT", "timeBonusLblToo_"}, {"MINE_UNLOCK_INFO_TEXT", "PLInformationBox.msgLabel"},
    {"TEXT_RATE_US_BODY TEXT_APP_STORE", "PLRateUsPopUp.bodyLabel"}, {"Français", "cell1_countryName cell2_countryName"},
    {"INITIAL_STATE_TEXT/GET_CONFIG_STATE_TEXT", "progressText_"}, {"HINT", "tipsLabel"}, {"100%", "percentageLabel_"},
    {"Build 1234", "buildNumberLabel_ versionNumberLabel_"}, {"", "itemOneName itemTwoName newsBtnLbl_ interstitialAdLbl_"}, // stay empty
    {"Text", "label_"}}; // of a style that takes any text

// Answers which text a label should be filled with to test its room. The constructor puts the
// longest table entries and some samples into the same map as the game's texts, under words such
// as GOOD. A row of the table above can therefore mix both, and of() resolves it when asked. The
// texts are copied, so the caller's map stays unchanged.
class FilledTexts {
public:
    // The game's texts by their keys.
    FilledTexts(const std::map<std::string, std::string>& texts, const std::string& language) : texts_(texts), french_(language == "fr") {
        // These four tables are used twice: here for GOOD alone, and again below as part of THING
        // and ABOUT, for labels that may also show animals, buildings or tools.
        const std::string goods[] = {"crops", "fruit", "animal_goods", "made_goods"};
        for (const std::string& table : goods) take(table, "name", "GOOD");
        for (const char* table : {"animals", "decorations", "featured", "habitats", "land", "makers", "pet_houses", "pets", "shop",
                 "storage", "tickets", "tools", "trees"}) {
            take(table, "name", "THING");
            take(table, "about", "ABOUT");
        }
        // Adds to the same words as the loop before. THING thus ends up as the longest name of
        // both groups, and is never shorter than GOOD.
        for (const std::string& table : goods) {
            take(table, "name", "THING");
            take(table, "about", "ABOUT");
        }
        // Decorations count in THING already. A word of their own keeps labels that show nothing
        // else from being measured with a longer name of another kind.
        take("decorations", "name", "DECORATION");
        take("gifts", "about", "GIFT");
        take("quests", "name", "GOAL");
        take("quests", "task", "TASK");
        take("quests", "hint", "HINT");
        take("visitors", "says", "SAYS");
        take("gem_packs", "name", "PACK");
        // Continues from the longest gem pack, since take() compares with what is already stored
        // under PACK.
        take("coin_packs", "name", "PACK");
        // Exactly 20 letters with the space, the most a name may have. From here on values are
        // assigned outright, so a game text with the same key would be replaced.
        texts_["NAME"] = "Maximilian Wagnerson";
        // The two languages differ in more than the sign: French puts the currency last and uses a
        // decimal comma, with no-break spaces that keep the price on one line.
        texts_["PRICE"] = french_ ? "1\u00a0234,99\u00a0$US" : "$1,234.99";
        texts_["TITLE"] = french_ ? "Grande fête des moissons d'automne" : "The great harvest festival";
        texts_["BUTTON"] = french_ ? "Voir les offres" : "Show me the offers";
        // No table holds what a server sends, so a sample of two full sentences stands for it, in
        // the language under test.
        texts_["WORDS"] =
            french_
                ? "La fête des moissons commence samedi. Livrez autant de commandes que possible avec votre camion et gagnez jusqu'à 500 gemmes pour votre ferme !"
                : "The harvest festival begins on Saturday. Send off as many orders as you can with your truck, and win up to 500 gems for your farm!";
        for (const auto& [text, labels] : FILLED_TEXTS) {
            // Reading by whitespace drops any number of spaces between the names, also the one at
            // the start of a continued literal.
            std::istringstream names(labels);
            // A row with an empty text is stored like the others. That is how of() can tell a
            // label that stays empty from one that is not listed.
            for (std::string name; names >> name;) byLabel_[name] = text;
        }
    }

    // None for a label that always holds the text of its layout.
    std::optional<std::string> of(const std::string& layout, const std::string& member) const {
        // The name with its layout goes first, so an exception beats the general rule: timeLabel
        // is "23:59:59", but in PLInformationBox it is written with hours and minutes as words.
        auto found = byLabel_.find(layout + "." + member);
        if (found == byLabel_.end()) found = byLabel_.find(member);
        // No value means that the label is not listed and keeps its own text. This differs from an
        // empty string, which tells the caller to clear it.
        if (found == byLabel_.end()) return std::nullopt;
        // A row that is one single key returns its text untouched. Taking it apart into words
        // would be no help here, and a text that is stored as empty stays empty, while meant()
        // would give back the key.
        if (texts_.contains(found->second)) return texts_.at(found->second);
        std::istringstream words(found->second);
        std::string all;
        for (std::string word; words >> word;) {
            // Resolved before it is placed, so a text with places of its own can follow another:
            // its places are then filled by the words after it.
            word = meant(word);
            // When neither mark is found, both searches give npos, the largest value, so the
            // smaller of the two is the earlier mark or npos if there is none. With "Level %d of
            // %s", the next word replaces "%d" and the one after it "%s". Without a mark left, the
            // word is added at the end after a space, or without one if it is the first.
            if (const std::size_t place = std::min(all.find("%s"), all.find("%d")); place != std::string::npos) all.replace(place, 2, word);
            else all += (all.empty() ? "" : " ") + word;
        }
        // Still empty if the row had no words, which is the answer for labels that stay empty.
        return all;
    }

private:
    // Length is counted in characters and not in bytes, because an accented letter takes two bytes
    // in UTF-8 and would make French texts look longer than they are. At equal length the first
    // one found stays.
    static void keepLonger(std::string& kept, const std::string& other) {
        if (Utf8::countCharacters(other) > Utf8::countCharacters(kept)) kept = other;
    }

    // Turns one word of a row into what is drawn: the longest text among its keys, or the word
    // itself if it is none. A plain value such as "99" needs no mark of its own to be taken as it
    // stands.
    std::string meant(const std::string& word) const {
        std::string longest;
        std::istringstream keys(word);
        // Parts that are no key are skipped. This lets "99/99" pass although it has the same
        // stroke as a choice between keys: neither half is found, and the whole word is used
        // further down.
        for (std::string key; std::getline(keys, key, '/');) if (texts_.contains(key)) keepLonger(longest, texts_.at(key));
        // A key whose text is empty counts like one that was not found, so the word itself is
        // used.
        if (!longest.empty()) return longest;
        // The values in the table are written the English way and need no change there.
        if (!french_) return word;
        // Reached only by words that are no key. Texts that were looked up already have the
        // punctuation of their language.
        return PLUtil::replaceCharacters(PLUtil::replaceCharacters(word, ",", "\u00a0"), "%", "\u00a0%"); // of "12,500" and "-99%"
    }

    // The longest entry of a table's column.
    void take(const std::string& table, std::string column, const char* as) {
        // The column is passed by value so that the ending can be added here: "name" becomes
        // "name_fr", and the calls above need not know the language.
        if (french_) column += "_fr";
        // A table that cannot be read counts as empty. Nothing is then stored under the word, and
        // a row that uses it shows the bare word, such as GOOD.
        std::istringstream lines(Files::read(sourceFolder() + "/content/tables/" + table + ".txt").value_or(""));
        // The position of the column, or -1 as long as the heading has not been seen. Rows above
        // the heading are therefore not measured.
        int wanted = -1;
        for (std::string line; std::getline(lines, line);) {
            // Skipped before the heading is looked for, so a remark above it does no harm.
            if (line.empty() || line.front() == '#') continue;
            std::istringstream fields(line);
            std::string field;
            // Counts the fields of one line. A row that ends before the wanted column adds
            // nothing.
            for (int i = 0; std::getline(fields, field, '|'); ++i) {
                // The tables are padded with spaces to line up. If a field is all spaces, the
                // search gives npos and the whole field is erased.
                field.erase(0, field.find_first_not_of(' '));
                // On an empty field npos + 1 wraps round to 0, and erasing from 0 is allowed, so
                // blank fields need no case of their own.
                field.erase(field.find_last_not_of(' ') + 1);
                // In a heading "key | name | about", the column name sets wanted to 1. Leaving the
                // line at once keeps the heading itself from being measured as an entry.
                if (wanted < 0 && field == column) { wanted = i; break; }
                // Creates the word on first use as an empty string, which any text with a
                // character in it replaces.
                if (wanted == i) keepLonger(texts_[as], field);
            }
        }
    }

    // The first leads from a key or a word in capitals to its text, the second from a label's
    // name, with or without its layout, to the text of its row. The second holds rows as written;
    // they are resolved at each request.
    std::map<std::string, std::string> texts_, byLabel_;
    // Decides the column that is read, the samples and how numbers are written. Any language but
    // "fr" is treated as English.
    bool french_;
};
