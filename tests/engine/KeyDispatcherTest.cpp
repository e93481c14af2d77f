/*
 * Checks that a press of the back key is offered to Java first and, only when Java declines it,
 * goes to the latest layer alone.
 */
#include "TestWorld.h"

#include "engine/KeyDispatcher.h"
#include "engine/Layer.h"

TEST_F(TestWorld, TheBackKeyAsksJavaThenTheLatestLayer) {
    struct Keys : Layer {
        Keys() { setKeypadEnabled(true); }
        // Removing itself lets the next press reach the older layer.
        void keyBackClicked() override { ++clicks; removeFromParent(); }
        int clicks = 0;
    };
    const auto older = makeRef<Keys>(), newer = makeRef<Keys>();
    scene->addChild(older);
    scene->addChild(newer);
    bool webViewOpen = true;
    Java::standIn("com/orv/wintrel/core/HostBridge", "onBackKey", [&](const Java::Arguments&) { return webViewOpen; });
    Director::shared()->keys()->back();
    EXPECT_EQ(newer->clicks, 0);
    webViewOpen = false;
    Director::shared()->keys()->back();
    EXPECT_EQ(newer->clicks, 1);
    EXPECT_EQ(older->clicks, 0);
    Director::shared()->keys()->back();
    EXPECT_EQ(older->clicks, 1);
}
