// A message of the older list (PLMessageScene) in full, with a field for the reply. One is open at a time.
#pragma once

#include "engine/Layer.h"
#include "engine/LayoutBinding.h"
#include "engine/TextField.h"

class PLMessageModel;

class PLMessageDetailUI : public Layer, public SelectorResolver, public MemberAssigner, public TextFieldDelegate {
public:
    static PLMessageDetailUI* create();
    static PLMessageDetailUI* getInstance();
    static bool canShowMessageDetail();
    PLMessageDetailUI();
    ~PLMessageDetailUI() override;
    void updateDetail(PLMessageModel* message);

    bool onTextFieldInsertText(TextField* field, const char* text, int length) override;
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void createReplyField();
    void replyTextFieldSelected();
    void replyButtonClicked();
    void closeButtonPressed();
    Ref<PLMessageModel> message_;
    Ref<TextField> reply_;
    // Bound from the layout
    Ref<Label> text_, from_;
};
