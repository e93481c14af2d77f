/*
 * Reads a quest row and answers per stage what is asked and what is given. Five columns hold lists
 * by stage: populate splits each into a map keyed by stage number, and the getters look the stage
 * up there, with 0 or an empty string for an unknown stage. The two descriptions stay as
 * templates, which filled completes with the numbers of the stage asked for. The reads in populate
 * follow the order of getQueryCols, so both must change together.
 */
#undef BELOW_Classes     // amounts are written as everywhere in the game
#include "PLVGQuestItem.h"

#include "PLUtil.h"
#include "PLVGQuestStageRewardCurrencyModel.h"
#include "VGColumns.h"
#include "VGLoadUtil.h"

// "1,10|2,50": stage to number.
static std::map<int, int> stageNumbers(const std::string& column) {
    // For "1,10|2,50" this maps 1 to 10 and 2 to 50. When a stage occurs twice, the later entry
    // wins.
    std::map<int, int> stages;
    for (const std::string& entry : VGUtil::getEntries(column)) {
        std::string_view fields = entry;
        // The stage must be taken first, in its own statement, since each call cuts the next field
        // off the front.
        const int stage = VGUtil::getIntField(fields);
        stages[stage] = VGUtil::getIntField(fields);
    }
    return stages;
}

PLVGQuestItem::PLVGQuestItem() = default;
PLVGQuestItem::~PLVGQuestItem() = default;

std::string PLVGQuestItem::getQueryCols() const {
    return baseColumns() + "," + VGLoadUtil::getLocalName("description") + "," + VGLoadUtil::getLocalName("hint_description") +
           ",type,sub_type,count,item_key,reward_xp,reward_currency,reward_items,unlock_level,pre_req_quest_id,sorting_order,"
           "stage_timer,min_version,max_version";
}

void PLVGQuestItem::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    VGItem::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 3);
    description_ = columns.text();
    hint_ = columns.text();
    type_ = columns.integer();
    subType_ = columns.integer();
    counts_ = stageNumbers(columns.text());
    itemKey_ = columns.text();
    xps_ = stageNumbers(columns.text());
    for (const std::string& entry : VGUtil::getEntries(columns.text())) {
        const Ref<PLVGQuestStageRewardCurrencyModel> reward = makeRef<PLVGQuestStageRewardCurrencyModel>(entry);
        currencies_[reward->getStageNumber()] = reward;
    }
    for (const std::string& entry : VGUtil::getEntries(columns.text())) {
        std::string_view fields = entry;
        const int stage = VGUtil::getIntField(fields);
        rewardItems_[stage] = VGUtil::getStrField(fields);
    }
    unlockLevel_ = columns.integer(1);
    preRequisite_ = columns.text();
    sortingOrder_ = columns.integer(1);
    // Asked before the read below moves on to the next column. An empty but present text still
    // makes the quest timed, with 0 minutes for every stage.
    timeBased_ = !columns.isNull();
    minutes_ = stageNumbers(columns.text());
    minVersion_ = columns.minimumVersion();
    maxVersion_ = columns.maximumVersion();
}

static int valueOf(const std::map<int, int>& stages, int stage) {
    const auto found = stages.find(stage);
    return found == stages.end() ? 0 : found->second;
}

int PLVGQuestItem::getXP(int stage) const { return valueOf(xps_, stage); }
int PLVGQuestItem::getCount(int stage) const { return valueOf(counts_, stage); }
int PLVGQuestItem::getTimerMinutes(int stage) const { return valueOf(minutes_, stage); }

int PLVGQuestItem::getCurrencyType(int stage) const {
    const auto found = currencies_.find(stage);
    return found == currencies_.end() ? 0 : found->second->getCurrencyType();
}

int PLVGQuestItem::getCurrencyValue(int stage) const {
    const auto found = currencies_.find(stage);
    return found == currencies_.end() ? 0 : found->second->getcurrencyValue();
}

std::string PLVGQuestItem::getRewardItemMetaKey(int stage) const {
    const auto found = rewardItems_.find(stage);
    return found == rewardItems_.end() ? "" : found->second;
}

std::string PLVGQuestItem::filled(std::string text, int stage) const {
    // With a count of 50 and 15 minutes, "Sell _ in - min" first gets the amount text of 50, then
    // 15 for the dash.
    if (const std::size_t at = text.find('_'); at != std::string::npos) text.replace(at, 1, PLUtil::getAmountText(getCount(stage)));
    // A dash in an untimed quest is ordinary text and stays.
    if (!timeBased_) return text;
    if (const std::size_t at = text.find('-'); at != std::string::npos) text.replace(at, 1, std::to_string(getTimerMinutes(stage)));
    return text;
}
