#include "engine/TableView.h"

#include "engine/Director.h"
#include "engine/Hold.h"
#include "engine/Menu.h"
#include "engine/Renderer.h"
#include "engine/Throw.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr float LONGEST_TAP = 39;         // further across the list a finger presses nothing either
constexpr float BEYOND = 0.4f;            // how far the list follows beyond its ends
constexpr float BRAKING = 3, SLOWEST = 15;           // of a throw: a second leaves a twentieth of its speed
constexpr float SWING = 1 / 60.0f;        // so many seconds of its speed it goes beyond an end
constexpr float WAY_TIME = 0.3f;          // seconds of an animated change of the offset
constexpr float REST = 0.05f;             // a finger that moved no more for so long throws nothing

float middle(float low, float value, float high) { return std::max(low, std::min(value, high)); }

}

TableViewCell::TableViewCell() = default;

TableViewCell* TableViewCell::create() { return createObject<TableViewCell>(); }

struct TableView::State {
    std::vector<float> edges{0};                  // where rows begin along the list, and where the last one ends
    float top = 0;                                // the offset at which row 0 of a list that fills from the top is at its edge
    std::map<int, Ref<TableViewCell>> shown;
    std::vector<Ref<TableViewCell>> spare;
    std::vector<Ref<TableViewCell>> before;       // shown until the list was loaded again, and still in their places
    Ref<TableViewCell> own;                       // of the row that is being made
    bool loaded = false, loading = false;

    Ref<Touch> touch;
    Point last;                                   // the offset of the last frame
    bool moved = false;                           // the finger, since then
    float rested = 0;                             // seconds since the movement before
    Point wayBefore;                              // of that one, and the seconds that it took
    float timeBefore = 0;
    Throw thrown{BRAKING, SLOWEST};

    bool onWay = false;                           // to an offset that was asked for, or back from beyond an end
    bool asked = false;                           // what it shall show comes into view also under a finger, unless that scrolls
    Point from, to;
    float way = 0;

    int count() const { return static_cast<int>(edges.size()) - 1; }
    float length() const { return edges.back(); }
    float begin(int index) const { return edges[static_cast<std::size_t>(index)]; }
    // The row at a distance from row 0's edge.
    int at(float distance) const {
        const auto end = std::upper_bound(edges.begin(), edges.end(), distance);
        const auto index = static_cast<int>(end - edges.begin()) - 1;
        return index == count() && distance == length() ? index - 1 : index < count() ? index : -1;
    }
};

TableView::TableView() : state_(std::make_unique<State>()), container_(makeRef<Node>()) {
    setTouchEnabled(true);
    addChild(container_);
}

TableView::~TableView() = default;

TableView* TableView::create(TableViewDataSource* source, Size size) {
    auto* table = new TableView;   // without init(), which would take the window's size
    table->autorelease();
    table->source_ = source;
    table->setViewSize(size);
    return table;
}

void TableView::setDirection(ScrollDirection direction) {
    if (direction != direction_) state_->loaded = false;
    direction_ = direction;
}

void TableView::setTopDown(bool topDown) {
    if (topDown != topDown_) state_->loaded = false;
    topDown_ = topDown;
}

void TableView::setTouchPriority(int priority) {
    priority_ = priority;
    Director::shared()->touches()->setPriority(this, priority);
}

void TableView::setViewSize(Size size) {
    viewSize_ = size;
    setContentSize(size);
    if (state_->loaded) reloadData();
}

// Rows

float TableView::lengthOf(int index) {
    const Size size = source_->hasFixedCellSize() ? source_->cellSizeForTable(this) : source_->cellSizeForIndex(this, index);
    const float length = direction_ == ScrollDirection::Horizontal ? size.width : size.height;
    return length > 0 ? length : 1;   // rows without a length would all show at once
}

void TableView::measure() {
    State& s = *state_;
    s.edges.assign(1, 0);
    const int count = source_ ? std::max(0, source_->numberOfCellsInTableView(this)) : 0;
    const bool fixed = count > 0 && source_->hasFixedCellSize();
    float length = fixed ? lengthOf(0) : 0;
    for (int i = 0; i < count; ++i) {
        if (!fixed) length = lengthOf(i);
        s.edges.push_back(s.length() + length);
    }
    container_->setContentSize(
        direction_ == ScrollDirection::Horizontal ? Size{s.length(), viewSize_.height} : Size{viewSize_.width, s.length()});
}

Point TableView::cellPosition(int index) const {
    const State& s = *state_;
    if (direction_ == ScrollDirection::Horizontal) return {s.begin(index), 0};
    return {0, topDown_ ? s.length() - s.begin(index + 1) : s.begin(index)};
}

void TableView::reloadData() {
    State& s = *state_;
    if (s.loading) return;
    const Hold self(this);
    s.loading = true;
    const std::string touched = keyUnderFinger();
    for (const auto& [index, cell] : std::exchange(s.shown, {})) s.before.push_back(cell);
    measure();
    s.loading = false;
    const bool first = !std::exchange(s.loaded, true), fromTop = topDown_ && direction_ != ScrollDirection::Horizontal;
    const Point moved{0, fromTop ? minOffset().y - std::exchange(s.top, minOffset().y) : 0};
    s.from = inside(s.from + moved);
    s.to = inside(s.to + moved);
    const Point before = getContentOffset(), now = !first ? inside(before + moved) : fromTop ? minOffset() : maxOffset();
    s.last = s.last + now - before;
    moveContainer(now);
    for (const Ref<TableViewCell>& cell : std::exchange(s.before, {})) retire(cell);       // there is no source any more
    if (!touched.empty() && keyUnderFinger() != touched) s.touch->setStops();      // nobody meant who has come there
}

std::string TableView::keyUnderFinger() const {
    const TableViewCell* cell = state_->touch ? cellAtIndex(indexFromOffset(container_->convertTouchToNodeSpace(state_->touch))) : nullptr;
    return cell ? cell->key_ : std::string();
}

void TableView::reloadFromStart() {
    State& s = *state_;
    s.loaded = s.onWay = s.moved = false;
    s.thrown.stop();
    for (const auto& [index, cell] : s.shown) cell->key_.clear();
    reloadData();
}

void TableView::recycle(int index) { if (const auto shown = state_->shown.extract(index)) retire(shown.mapped()); }

void TableView::retire(const Ref<TableViewCell>& cell) {
    {
        const Hold receiver(dynamic_cast<Object*>(delegate_.get()));
        if (delegate_) delegate_->tableCellWillRecycle(this, cell);
    }
    cell->setIndex(-1);
    if (cell->getParent() == container_) container_->removeChild(cell);
    state_->spare.push_back(cell);
}

TableViewCell* TableView::dequeueCell() {
    State& s = *state_;
    TableViewCell* cell = s.own.detach();
    if (!cell && !s.spare.empty()) {
        cell = s.spare.back().detach();
        s.spare.pop_back();
    }
    if (cell) cell->autorelease();
    return cell;
}

// Makes the rows that came into view and takes back those that left it.
void TableView::showCells() {
    State& s = *state_;
    if (s.loading || !s.loaded || !source_) return;
    s.loading = true;
    const bool horizontal = direction_ == ScrollDirection::Horizontal;
    const Point offset = getContentOffset();
    float low = horizontal ? -offset.x : -offset.y;
    float high = low + (horizontal ? viewSize_.width : viewSize_.height);
    if (!horizontal && topDown_) {
        std::swap(low, high);
        low = s.length() - low;
        high = s.length() - high;
    }
    const int count = s.count();
    const int first = count == 0 ? 0 : std::max(0, s.at(std::max(low, 0.0f)));
    const auto isIn = [&](int index) { return index >= first && index < count && s.begin(index) < high && s.begin(index + 1) > low; };
    for (auto cell = s.shown.begin(); cell != s.shown.end();) {
        const int index = cell->first;
        ++cell;
        if (!isIn(index)) recycle(index);
    }
    // The others are free before a row is made.
    std::map<int, Ref<TableViewCell>> own;
    std::map<std::string, int> rows;
    for (int index = first; isIn(index) && !s.before.empty(); ++index) rows.emplace(source_->getRowKey(this, index), index);
    for (const Ref<TableViewCell>& cell : std::exchange(s.before, {})) {
        const auto row = cell->key_.empty() ? rows.end() : rows.find(cell->key_);
        if (row == rows.end() || !own.emplace(row->second, cell).second) retire(cell);
    }
    for (int index = first; isIn(index); ++index) {
        if (s.shown.contains(index)) continue;
        const Ref<TableViewCell> former = s.own = own[index];
        const Ref<TableViewCell> cell = source_->tableCellAtIndex(this, index);
        s.own = nullptr;
        if (former && former != cell) retire(former);
        if (!cell) continue;
        cell->key_ = source_->getRowKey(this, index);
        cell->setIndex(index);
        cell->setPosition(cellPosition(index));
        s.shown[index] = cell;
        if (cell->getParent() != container_) container_->addChild(cell);
    }
    s.loading = false;
}

TableViewCell* TableView::cellAtIndex(int index) const {
    const auto found = state_->shown.find(index);
    return found == state_->shown.end() ? nullptr : found->second.get();
}

int TableView::indexFromOffset(Point point) const {
    const Size size = container_->getContentSize();
    if (!Rect({}, size).contains(point)) return -1;
    if (direction_ == ScrollDirection::Horizontal) return state_->at(point.x);
    return state_->at(topDown_ ? size.height - point.y : point.y);
}

// Offset

Size TableView::getContainerSize() const { return container_->getContentSize(); }

Point TableView::getContentOffset() const { return container_->getPosition(); }

// A list that fits rests where row 0 is at its edge.
Point TableView::minOffset() const {
    const Size size = container_->getContentSize();
    const float y = viewSize_.height - size.height;
    return {std::min(viewSize_.width - size.width, 0.0f), topDown_ ? y : std::min(y, 0.0f)};
}

Point TableView::maxOffset() const {
    const Point low = minOffset();
    return {0, std::max(low.y, 0.0f)};
}

Point TableView::inside(Point offset) const {
    const Point low = minOffset(), high = maxOffset();
    return {middle(low.x, offset.x, high.x), middle(low.y, offset.y, high.y)};
}

void TableView::setContentOffset(Point offset, bool animated) {
    State& s = *state_;
    if (!s.loaded) reloadData();
    const Point to = inside(offset);
    s.thrown.stop();
    s.moved = false;
    s.onWay = s.asked = animated && isRunning();
    if (!s.onWay) return moveContainer(to);
    s.from = getContentOffset();
    s.to = to;
    s.way = 0;
    schedule(BIND(this, glide));
}

void TableView::moveContainer(Point offset) {
    const Hold self(this), receiver(dynamic_cast<Object*>(delegate_.get()));
    container_->setPosition(offset);
    showCells();
    if (delegate_) delegate_->scrollViewDidScroll(this);
}

// Each frame while a finger holds the list, a throw runs out or an animated change is on its way.
void TableView::glide(float dt) {
    State& s = *state_;
    const Point offset = getContentOffset();
    if (dt <= 0) return;
    s.rested += dt;
    // Fingers and frames keep different time, so that a frame sees one movement or none, two or three: the last two frames count.
    const bool moved = std::exchange(s.moved, false);
    const Point way = moved ? offset - s.last : Point{}, speed = (way + s.wayBefore) * (1 / (s.rested + s.timeBefore));
    if (s.touch && (dragging_ || !s.onWay)) {
        if (moved || s.rested >= std::max(REST, dt)) {
            s.thrown.start(moved ? speed : Point{});
            s.wayBefore = way;
            s.timeBefore = moved && dragging_ ? s.rested : 0;
            if (moved) s.rested = 0;
        }
        s.last = offset;
        return;
    }
    if (!s.onWay) {
        // The frame in which the finger lifts sees a part of its last movement, or the only one of a quick flick.
        if (moved && speed.length() > s.thrown.getSpeed().length()) s.thrown.start(speed);
        const float time = std::min(dt, s.thrown.timeWithin(offset, minOffset(), maxOffset()));
        const Point next = offset + s.thrown.advance(time);
        if (!s.thrown.isOver() && time == dt) return moveContainer(next);
        // It rests or meets an end: what is beyond the ends swings back in the time that is left.
        const Point beyond = next + s.thrown.getSpeed() * SWING;
        s.thrown.stop();
        s.to = inside(beyond);
        s.from = bounceable_ ? beyond : s.to;
        s.way = 0;
        s.onWay = s.from != s.to;
        s.asked = false;
        dt -= time;
        if (!s.onWay) {
            unschedule("glide");
            if (s.to != offset) moveContainer(s.to);
            return;
        }
    }
    s.way = std::min(1.0f, s.way + dt / WAY_TIME);
    const float left = (1 - s.way) * (1 - s.way);
    s.onWay = s.way < 1;
    s.last = s.to + (s.from - s.to) * left;
    moveContainer(s.last);
}

Point TableView::getSpeed() const {
    const State& s = *state_;
    const Point speed = s.onWay ? (s.to - s.from) * (2 * (1 - s.way) / WAY_TIME) : s.thrown.getSpeed();
    return convertToWorldSpace(speed) - convertToWorldSpace({});
}

// Touches

void TableView::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, priority_, false); }

void TableView::onEnter() {
    Layer::onEnter();
    if (!state_->loaded) reloadData();
}

void TableView::onExit() {
    Layer::onExit();
    state_->touch = nullptr;
    dragging_ = false;
}

// Every finger in the list is claimed, for each may scroll; the first that does moves it.
bool TableView::ccTouchBegan(Touch* touch, Event*) {
    if (!isTouchable(touch->getLocation()) || clipsAt(touch->getLocation())) return false;
    if (Touch::isTooFast(getSpeed())) touch->setStops();
    if (!state_->touch) hold(touch);
    return true;
}

void TableView::hold(Touch* touch) {
    State& s = *state_;
    if (std::exchange(s.touch, touch) != touch) s.rested = 0;
    s.moved = dragging_;
    s.wayBefore = {};
    s.timeBefore = 0;
    s.thrown.stop();
    s.last = getContentOffset();
    s.onWay = s.onWay && s.asked && !dragging_;
    schedule(BIND(this, glide));
}

// Further from its start than a finger trembles, and more along the list than across.
bool TableView::scrolls(const Touch* touch) const {
    const Point way = touch->getWay();
    const bool horizontal = direction_ == ScrollDirection::Horizontal;
    if (way.length() < (scrollFrom_ > 0 ? scrollFrom_ : Touch::ROLLS)) return false;
    return direction_ == ScrollDirection::Both || (std::abs(way.x) > std::abs(way.y)) == horizontal;
}

void TableView::ccTouchMoved(Touch* touch, Event*) {
    if (touch == state_->touch && touch->getDelta() != Point{}) state_->moved = true;
    if (!dragging_ || touch != state_->touch) {
        if (!scrolls(touch)) return;
        Director::shared()->touches()->takeOver(this, touch);
        if (dragging_) return;
        dragging_ = true;
        hold(touch);
    }
    Point way = convertToNodeSpace(touch->getLocation()) - convertToNodeSpace(touch->getPreviousLocation());
    if (direction_ == ScrollDirection::Horizontal) way.y = 0;
    if (direction_ == ScrollDirection::Vertical) way.x = 0;
    const Point offset = getContentOffset(), low = minOffset(), high = maxOffset();
    const auto follow = [this](float from, float by, float lowest, float highest) {
        const float to = from + by, inside = middle(lowest, to, highest);
        if (!bounceable_ || lowest == highest) return inside;   // rows that all fit stay still
        return to == inside ? to : from + by * BEYOND;
    };
    moveContainer({follow(offset.x, way.x, low.x, high.x), follow(offset.y, way.y, low.y, high.y)});
}

void TableView::ccTouchEnded(Touch* touch, Event* event) {
    const Hold self(this);
    ccTouchMoved(touch, event);   // a quick finger may lift further on than it was last seen
    if (touch->getWay().length() > LONGEST_TAP) Director::shared()->touches()->takeOver(this, touch);
    if (touch != state_->touch) return;
    state_->touch = nullptr;
    if (std::exchange(dragging_, false) || clipsAt(touch->getLocation()) || touch->isHasty()) return;
    TableViewCell* cell = cellAtIndex(indexFromOffset(container_->convertTouchToNodeSpace(touch)));
    const Hold receiver(dynamic_cast<Object*>(delegate_.get())), touched(cell);
    if (delegate_ && cell) delegate_->tableCellTouched(this, cell);
}

void TableView::ccTouchCancelled(Touch* touch, Event*) {
    if (touch != state_->touch) return;
    state_->touch = nullptr;
    state_->moved = dragging_ = false;
    state_->thrown.stop();
}

// A step of the wheel goes on by a tenth of the screen, and several in a row by as many. It stays here also where nothing scrolls.
bool TableView::scrollByWheel(Point world, float factor) {
    if (!isTouchable(world) || clipsAt(world)) return false;
    State& s = *state_;
    if (scrollFrom_ >= NEVER) return true;
    const float way = std::log(factor) * Director::shared()->getWindowSize().height;
    const Point step = direction_ == ScrollDirection::Horizontal ? Point{way, 0} : Point{0, -way};
    setContentOffset((s.onWay ? s.to : getContentOffset()) + convertToNodeSpace(step) - convertToNodeSpace({}), true);
    s.asked = false;                                      // a finger stops it
    return true;
}

// Drawing

void TableView::visit() {
    if (!isVisible()) return;
    Renderer* renderer = Director::shared()->renderer();
    renderer->pushClip(nodeToWorld().apply(Rect({}, viewSize_)));
    Layer::visit();
    renderer->popClip();
}

bool TableView::clipsAt(Point world) const { return !Rect({}, viewSize_).contains(convertToNodeSpace(world)); }
