// A scrolling list of cells that are made on demand and used again. It claims touches without swallowing
// them, so the menus of its rows and the popup around it see the same finger, until that scrolls: then the
// list takes it over, and they hear "cancelled". So it has to be asked before them.
#pragma once

#include "engine/Layer.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

class TableView;

class TableViewCell : public Node {
public:
    TableViewCell();
    static TableViewCell* create();
    int getIndex() const { return index_; }               // -1 once recycled
    void setIndex(int index) { index_ = index; }

private:
    friend class TableView;
    int index_ = -1;
    std::string key_;                                     // of its row
};

// Whoever fills a list or listens to it often dies before it, as a popup does that a row's button closes: the list then knows of
// nobody any more.
class TableViewListener {
protected:
    TableViewListener() = default;
    TableViewListener(const TableViewListener&) = delete;
    TableViewListener& operator=(const TableViewListener&) = delete;
    ~TableViewListener() = default;

private:
    template <class T> friend class TableViewLink;
    std::shared_ptr<char> alive_ = std::make_shared<char>();
};

// What a list keeps of such a listener.
template <class T>
class TableViewLink {
public:
    TableViewLink() = default;
    TableViewLink(T* listener) : listener_(listener) { if (listener) alive_ = listener->alive_; }
    T* get() const { return alive_.expired() ? nullptr : listener_; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get(); }

private:
    T* listener_ = nullptr;
    std::weak_ptr<char> alive_;
};

class TableViewDataSource : public TableViewListener {
public:
    virtual ~TableViewDataSource() = default;
    virtual int numberOfCellsInTableView(TableView* table) = 0;
    virtual TableViewCell* tableCellAtIndex(TableView* table, int index) = 0;
    virtual Size cellSizeForTable(TableView*) { return {}; }
    virtual Size cellSizeForIndex(TableView* table, int) { return cellSizeForTable(table); }
    virtual bool hasFixedCellSize() { return true; }
    // Whom or what a row shows, such as a player's id. When the list is loaded again it gets its own cell back, which keeps the
    // finger that is on it and what was chosen there. Without one the cells come back anyhow, and fingers are let go.
    virtual std::string getRowKey(TableView*, int) { return {}; }
};

class TableViewDelegate : public TableViewListener {
public:
    virtual ~TableViewDelegate() = default;
    virtual void tableCellTouched(TableView*, TableViewCell*) {}
    virtual void tableCellWillRecycle(TableView*, TableViewCell*) {}
    virtual void scrollViewDidScroll(TableView*) {}
    virtual void scrollViewDidZoom(TableView*) {}
};

enum class ScrollDirection { Horizontal, Vertical, Both };

class TableView : public Layer {
public:
    TableView();
    ~TableView() override;
    static TableView* create(TableViewDataSource* source, Size size);

    void setDataSource(TableViewDataSource* source) { source_ = source; }
    TableViewDataSource* getDataSource() const { return source_.get(); }
    void setDelegate(TableViewDelegate* delegate) { delegate_ = delegate; }
    void setDirection(ScrollDirection direction);
    ScrollDirection getDirection() const { return direction_; }
    void setTopDown(bool topDown);                          // else row 0 is at the bottom
    bool isTopDown() const { return topDown_; }
    void setBounceable(bool bounceable) { bounceable_ = bounceable; }
    void setTouchPriority(int priority);
    // How far from its start a finger scrolls, in points of a screen 640 high; 0: as every list. NEVER holds it, also against the wheel.
    static constexpr float NEVER = 1e6f;
    void setScrollFrom(float points) { scrollFrom_ = points; }

    // The first time row 0 shows; later the list stands as far from row 0 as before. A table that enters the scene loads by itself.
    void reloadData();
    void reloadFromStart();                                 // another list has taken the place, as that of another tab
    TableViewCell* dequeueCell();
    TableViewCell* cellAtIndex(int index) const;            // null when not on screen

    void setViewSize(Size size);
    Node* getContainer() const { return container_; }
    Size getContainerSize() const;
    void setContentOffset(Point offset, bool animated = false);   // always clamped
    Point getContentOffset() const;
    Point minOffset() const;
    Point maxOffset() const;
    // The row at a point of the container's space, or -1; lists that fill from the top flip y themselves.
    int indexFromOffset(Point point) const;
    bool isDragging() const { return dragging_; }           // a finger scrolls

    void registerWithTouchDispatcher() override;
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchMoved(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;
    bool scrollByWheel(Point world, float factor) override;
    void visit() override;
    bool clipsAt(Point world) const override;

private:
    struct State;
    float lengthOf(int index);
    void measure();
    Point cellPosition(int index) const;
    Point inside(Point offset) const;                       // the nearest one within the ends
    void moveContainer(Point offset);
    void showCells();
    void recycle(int index);
    void retire(const Ref<TableViewCell>& cell);
    std::string keyUnderFinger() const;
    Point getSpeed() const;                                 // in points of the window a second
    void hold(Touch* touch);
    bool scrolls(const Touch* touch) const;
    void glide(float dt);
    std::unique_ptr<State> state_;
    TableViewLink<TableViewDataSource> source_;
    TableViewLink<TableViewDelegate> delegate_;
    Ref<Node> container_;
    Size viewSize_;
    ScrollDirection direction_ = ScrollDirection::Vertical;
    int priority_ = -125;
    float scrollFrom_ = 0;
    bool topDown_ = false, bounceable_ = true, dragging_ = false;
};
