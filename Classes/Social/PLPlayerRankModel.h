// One player on a leaderboard. In the rows of an event's board, rank and train points hold those of the event.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class WTMap;

class PLPlayerRankModel : public WTObject {
public:
    void populatePlayerRankModel(const WTMap* row);   // an entry of the server's "ranks"

    const std::string& getPlayerId() const { return id_; }
    void setPlayerId(const std::string& id) { id_ = id; }
    const std::string& getPlayerFarmName() const { return name_; }
    void setFarmName(const std::string& name) { name_ = name; }
    int getPlayerLevel() const { return level_; }
    void setPlayerLevel(int level) { level_ = level; }
    int getPlayerRank() const { return rank_; }
    void setPlayerRank(int rank) { rank_ = rank; }
    std::uint32_t getPlayerTrainPoints() const { return trainPoints_; }
    void setTrainPoints(std::int64_t points) { trainPoints_ = limited(points); }
    int getEventRank() const { return eventRank_; }
    void setEventRank(int rank) { eventRank_ = rank; }
    std::uint32_t getEventPoints() const { return eventPoints_; }
    void setEventPoints(std::int64_t points) { eventPoints_ = limited(points); }
    const std::string& getLastUpdatedAt() const { return lastUpdated_; }
    void setLastUpdatedAt(const std::string& time) { lastUpdated_ = time; }

private:
    static std::uint32_t limited(std::int64_t points);        // no points are below 0
    std::string id_, name_, lastUpdated_;
    int level_ = 0, rank_ = 0, eventRank_ = 0;
    std::uint32_t trainPoints_ = 0, eventPoints_ = 0;
};
