// A visit that is broken off, at each step there and back: the player ends on his own farm, which is the one he left.
#include "VisitWorld.h"

namespace {

class VisitStepsTest : public VisitWorld {
protected:
    static constexpr int NO_SUCH_USER = 1003;
    // The game as it is in memory, cut up like the saved one, so that same() can compare the two.
    static Sections played() { return sections(Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR())); }
    // Unlike dialog(), this reports no failure when there is none, since many pairs of step and
    // event bring no question.
    static bool isAsked() {
        for (const Ref<Node>& child : Director::shared()->getRunningScene()->getChildren())
            if (dynamic_cast<WTDialogView*>(child.get())) return true;
        return false;
    }
    // Counts the questions that an event itself caused. Those answered in getHome are left out,
    // and the total at the end depends on that.
    void answerIfAsked(int button) {
        if (!isAsked()) return;
        ++asked_;
        answerDialog(button);
    }
    // The player does what he can to be at home again, and the server never helps.
    void getHome(int code) {
        for (int i = 0; i < 6 && !(state()->getGameMode() == kModeOwnFarm && isOnFarm()); ++i) {
            if (isOnFarm()) visits()->loadHome();
            fail(code);
            if (isAsked()) answerDialog(state()->getGameMode() == kModeReturningHome ? 0 : 1);
            pass(2);
        }
        ASSERT_EQ(state()->getGameMode(), kModeOwnFarm);
        ASSERT_TRUE(isOnFarm());
    }
    int asked_ = 0;
};

TEST_F(VisitStepsTest, TheOwnFarmIsTheSameAfterwards) {
    const std::string own = Files::read(document("SampleGameState.json")).value_or(""), farm = neighbour("2001");
    // Lets only 0.3 seconds pass, where answerFarm lets two, so the farm has arrived but is not
    // shown yet when the event strikes.
    const auto arrive = [this](const std::string& answer) {
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":)" + answer + "}");
        pass(0.3f);
    };
    const std::vector<Event> steps{
        {"on the way there", [&] { visits()->visitNeighbor("2001"); }},
        {"before the farm is shown", [&] { visits()->visitNeighbor("2001"); arrive(farm); }},
        {"there", [&] { goTo("2001"); }},
        {"on the way to another one", [&] { goTo("2001"); visits()->visitNeighbor("3001"); }},
        {"on the way home", [&] { goTo("2001"); visits()->loadHome(); }},
        {"before the own farm is shown", [&] { goTo("2001"); visits()->loadHome(); arrive(own); }}};
    const std::vector<Event> events{
        {"nothing", [] {}},
        {"no answer", [&] { fail(); answerIfAsked(1); }},
        {"a refusal", [&] { fail(NO_SUCH_USER); answerIfAsked(0); }},
        {"a damaged farm", [&] {
            arrive(R"({"data":{"user":{"cid":"2001"},"grid_objs":[7]}})");
            const int before = asked_;
            answerIfAsked(0);
            // Answering the question about a damaged farm leads to a restart, which has to be
            // completed here. Without a question there is none to complete.
            if (asked_ > before) endRestart();
        }},
        {"the background", [&] { leave(); comeBack(); pass(1); }},
        {"a restart", [&] { beginRestart(); endRestart(); }},
        {"a kill", [&] { kill(); }},
        {"the background and a kill", [&] { leave(); kill(); }}};
    leave();
    Clock::pin(LEFT + 200);                           // a building gets ready, and the order board full
    // Starts once at the later time, so that what falls due by then has already happened when the
    // state to compare with is taken.
    kill();
    const Sections before = saved();
    same(played(), before);
    // Six steps with eight events make 48 pairs, all played on one game, so a trace left by one
    // pair would show in the next.
    for (const auto& [step, go] : steps)
        for (const auto& [event, happen] : events) {
            SCOPED_TRACE(std::string(step) + ", " + event);
            Clock::pin(LEFT + 200);                   // or visitors come, and wish for something
            go();
            happen();
            getHome(std::string_view(event) == "a refusal" ? NO_SUCH_USER : 3);
            same(played(), before);
            same(saved(), before);
            // The next pair would start from a game that already differs and would only repeat the
            // same failure.
            if (HasFailure()) return;
        }
    // Two steps wait for a neighbour's farm, and three events count their questions, which makes
    // six. The way home adds one.
    EXPECT_EQ(asked_, 7) << "on each way out, and once on the way home";
}

}
