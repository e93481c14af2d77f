// The first farm with its six fields, and fingers that work on them through the action window. What a test asks for and
// the screen lacks is thrown, so that the test ends there and says it.
#pragma once

#include "FarmWorld.h"
#include "PLAttributeWindow.h"
#include "PLCentralStorageWrapper.h"
#include "PLPllowPatchOperation.h"
#include "PLUIPllowPatch.h"

#include <stdexcept>
#include <string>
#include <vector>

struct FieldsWorld : FarmWorld {
    static constexpr const char* WHEAT = "3_2_1";
    static constexpr const char* SICKLE = "0_0_0";

    explicit FieldsWorld(GameStart start = {}) : FarmWorld(withWindow(std::move(start))) { lookAt({9, 19}); }

    static std::vector<PLUIPllowPatch*> fields() {
        std::vector<PLUIPllowPatch*> views;
        for (const Ref<WTObject>& model : *currentFarm()->getPatches()) {
            const GridPoint cell = static_cast<PLObject*>(model.get())->getLocation();
            views.push_back(dynamic_cast<PLUIPllowPatch*>(viewAt(cell)));
            if (!views.back()) throw std::runtime_error("no field is seen at " + std::to_string(cell.x) + "," + std::to_string(cell.y));
        }
        return views;
    }
    static int held(const char* key) { return PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key); }
    static PLAttributeWindow* window() { return controller()->getAttributeWindow(); }
    static std::vector<PLOperation*> operations() {
        std::vector<PLOperation*> found;
        if (window())
            for (const Ref<Node>& child : window()->getChildren())
                if (auto* operation = dynamic_cast<PLOperation*>(child.get())) found.push_back(operation);
        return found;
    }
    static PLOperation* operation(const std::string& key) {
        for (PLOperation* each : operations())
            if (each->getKey() == key) return each;
        throw std::runtime_error("the window offers no " + key);
    }

    // Time without pictures, in steps that timers and animations still notice.
    static void pass(float time, float step = 0.1f) {
        for (; time > 0; time -= step) Director::shared()->stepWithoutDrawing(step);
    }
    // The map scrolls the field into place when its window opens.
    void open(const PLUIPllowPatch* field) {
        tapCell(field->getObjectLocation());
        pass(0.5f);
    }
    static Point middleOf(const PLUIObject* field) {
        return pointOf({field->getObjectLocation().x - 1, field->getObjectLocation().y - 1}) + Point{0, -20};
    }
    void finger(TouchPhase phase, Point at, int id = 0) {
        phase == TouchPhase::Began ? press(at.x, at.y, id) : phase == TouchPhase::Moved ? move(at.x, at.y, id) : lift(at.x, at.y, id);
    }
    // From the sprite in the window straight over the fields, one step each.
    void swipe(const PLOperation* operation, const std::vector<PLUIPllowPatch*>& over, bool letGo = true) {
        Point at = operation->getParent()->convertToWorldSpace(operation->getPosition());
        finger(TouchPhase::Began, at);
        for (const PLUIPllowPatch* field : over) finger(TouchPhase::Moved, at = middleOf(field));
        if (letGo) finger(TouchPhase::Ended, at);
    }

private:
    static GameStart withWindow(GameStart start) {
        start.window = true;
        return start;
    }
};
