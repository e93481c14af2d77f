// A character that walks onto the farm along one path of cells, stands there, and walks away along another. Who it is
// and what it wants belongs to the classes below, which override the hooks. Keeps its place between near and far
// objects while it walks.
#pragma once

#include "PLLayer.h"
#include "PLWalkModel.h"
#include "WTArray.h"

#include <initializer_list>

class PLVGPathPoints;

// What a walker does; stored by nobody, but others ask.
enum pl_kNPCVisitorsState : int { kVisitorStanding = 0, kVisitorWalking = 1 };
// How it comes onto the map: along its path, or it stands there already because its time has passed.
enum pl_kNPCVisitorPosition : int { kVisitorWalksIn = 1, kVisitorIsThere = 2 };

class PLWalkCharacterUI : public PLLayer {
public:
    static constexpr double DEFAULT_SPEED = 300;
    // Where all come onto the road and leave it: from this row on no camera sees it, however large the farm and the screen.
    static constexpr int ROAD_END = 94;
    PLWalkCharacterUI() = default;
    explicit PLWalkCharacterUI(PLWalkModel* model) : model_(model) {}

    PLObject* getobjectModel() const override { return model_; }
    void resourceNeededCallback(bool, int) override {}
    GridPoint getCell() const;                        // below its feet
    void updateModel(PLWalkModel* model) { model_ = model; }
    // Lists of PLVGPathPoints, as pathOf makes them.
    static Ref<WTArray> pathOf(std::initializer_list<GridPoint> cells);
    void setPaths(WTArray* goingPath, WTArray* comingPath, double speed);
    void setWalkingSpeed(double speed) { speed_ = speed > 0 ? speed : DEFAULT_SPEED; }
    pl_kNPCVisitorsState getNpcVisitorState() const { return state_; }
    void setNpcVisitorState(pl_kNPCVisitorsState state) { state_ = state; }

    // Walking
    virtual void characterGoing() { moveOnGoingPath(); }
    virtual void characterComing(float) { moveOnComingPath(); }
    void moveOnGoingPath();
    void moveOnComingPath();
    float calculateTime(Point from, Point to) const;  // seconds
    float calculateRequiredTime(Point to) const { return calculateTime(getPosition(), to); }
    float goingTotalTime() const;

    // What happens on the way
    void answerTap();
    virtual void handleTouch() {}                     // what it does then
    virtual void goingPathCallback() {}               // after each step
    virtual void comingPathCallback() {}
    virtual void reachedAtdestination() {}
    virtual void leavingFarmCallback();
    virtual void moveToDestination() { reachedAtdestination(); }

    void visit() override;

protected:
    static constexpr float ASIDE = 55;                // from the middle of a cell to whoever stands or leaves there
    static Point placeAt(GridPoint cell);
    // From the end of the path to where it stands in that cell.
    void moveToPlaceIn(GridPoint cell);
    // Adds it to the map at that place, between what is near and far.
    void putOnMap(Point place, GridPoint cell);
    void startPathAt(std::size_t index) { index_ = index; }
    std::size_t getPathIndex() const { return index_; }                // of the point after the one that was reached
    Ref<WTArray> goingPath_, comingPath_;

private:
    // The next point of the path; null at its end, when the next walk starts at the first one again.
    PLVGPathPoints* nextPoint(const WTArray* path);
    void keepDrawOrder();
    Ref<PLWalkModel> model_;
    double speed_ = DEFAULT_SPEED;
    std::size_t index_ = 0;
    bool walkingOut_ = false;
    GridPoint lastCell_{0, 0};
    pl_kNPCVisitorsState state_ = kVisitorStanding;
};
