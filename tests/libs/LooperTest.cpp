/*
 * Checks the two ways events travel: through a looper that offers posted events to handlers on its
 * next run, and through a table that calls registered member functions at once. Listeners write
 * what they hear into one story, so a single string shows both order and omissions. The arguments
 * that events carry are checked on their own.
 */
#include "libs/ccevent/CLooper.h"

#include <functional>
#include <memory>

#include "engine/core/Log.h"
#include "libs/ccevent/CEQueue.h"
#include "tests/support/Stage.h"

using ccevent::CEQueue;
using ccevent::CHandler;
using ccevent::CLooper;

namespace {

// Writes down what it hears as "name:event" and does with it what the test says.
struct Listener : CHandler {
    // No test has to add a listener for it to hear: being constructed is enough, and being
    // destroyed ends it. The story is kept by reference and must outlive the listener.
    Listener(std::string ownName, std::string& story, std::function<bool(int)> reaction = {})
        : name(std::move(ownName)), heard(story), react(std::move(reaction)) {}
    bool handleEvent(int id, const CArray&) override {
        heard += name + std::to_string(id) + " ";
        // An empty reaction counts as false, which passes the event on.
        return react && react(id);
    }
    void handleFrame(float) override { heard += name + "| "; }

    std::string name;
    std::string& heard;
    std::function<bool(int)> react;
};

class Looper : public StageTest {
protected:
    void post(int id) { CLooper::sharedLooper()->postEvent(id); }
    // Clears the story first, so the result holds this run alone.
    std::string nextRun() {
        heard.clear();
        pass(0.1);
        return heard;
    }

    std::string heard;
};

TEST_F(Looper, offersAnEventInOrderUntilOneTakesIt) {
    Listener first("a", heard), second("b", heard, [](int id) { return id == 2; }), third("c", heard);
    // Adding a listener that is already known changes nothing: "a1" still comes once.
    CLooper::sharedLooper()->addListener(&first);
    post(1);
    post(2);
    EXPECT_EQ(heard, "") << "events wait for the next run";
    EXPECT_EQ(nextRun(), "a1 b1 c1 a2 b2 a| b| c| ");
    EXPECT_EQ(nextRun(), "a| b| c| ");
}

TEST_F(Looper, handlesWhatAHandlerPostsInTheSameRun) {
    Listener first("a", heard, [this](int id) {
        // Only event 1 posts another; without the check event 2 would post itself again.
        if (id == 1) post(2);
        return false;
    });
    Listener second("b", heard);
    post(1);
    EXPECT_EQ(nextRun(), "a1 b1 a2 b2 a| b| ");
}

TEST_F(Looper, handlersComeAndGoDuringARun) {
    // Declared before the first listener, because its reaction reaches for both while the run goes
    // on.
    std::unique_ptr<Listener> second, late;
    Listener first("a", heard, [&](int) {
        second.reset();
        late = std::make_unique<Listener>("d", heard);
        return false;
    });
    second = std::make_unique<Listener>("b", heard);
    Listener third("c", heard);
    post(1);
    // The one destroyed hears nothing of the event under way, and the newcomer still gets it,
    // after those already waiting.
    EXPECT_EQ(nextRun(), "a1 c1 d1 a| c| d| ");
}

TEST(EventArguments, readStrictlyByPlaceAndKind) {
    CArray arguments;
    arguments.add(7).add("hero_1").add(0.5f).add(short{3}).add(CArray().add(8));
    EXPECT_EQ(arguments.getSize(), 5);
    EXPECT_EQ(arguments.getInt(0), 7);
    EXPECT_EQ(arguments.getString(1), "hero_1");
    EXPECT_EQ(arguments.getFloat(2), 0.5f);
    EXPECT_EQ(arguments.getShort(3), 3);
    EXPECT_EQ(arguments.getArray(4).getInt(0), 8);

    int complaints = 0;
    // Adds 1 for each error. Two places out of range and three wrong kinds make five, and each
    // such read gives zero or something empty instead of converting.
    setLogSink([&](LogLevel level, std::string_view) { complaints += level == LogLevel::Error; });
    EXPECT_EQ(arguments.getInt(-1), 0);
    EXPECT_EQ(arguments.getInt(5), 0);
    EXPECT_EQ(arguments.getString(0), "");
    EXPECT_EQ(arguments.getFloat(0), 0);
    EXPECT_EQ(arguments.getArray(0).getSize(), 0);
    // The sink refers to a local variable, so it has to go before the test returns.
    setLogSink(nullptr);
    EXPECT_EQ(complaints, 5);
}

struct Target : Object {
    void hear(int id, const CArray& arguments) { sum += id * arguments.getInt(0); }
    void hearAndLeave(int id, const CArray&) {
        sum -= id;
        CEQueue::sharedEQueue()->unRegisterEventHandler(id, this);
    }
    int sum = 0;
};

TEST(EventTable, callsTheLastFunctionOfEachTargetThatIsStillThere) {
    CEQueue& table = *CEQueue::sharedEQueue();
    const Ref<Target> stays = make<Target>();
    Ref<Target> goes = make<Target>();
    table.registerEventHandler(5, goes.get(), &Target::hear);
    table.registerEventHandler(5, stays.get(), &Target::hearAndLeave);
    table.registerEventHandler(5, stays.get(), &Target::hear);
    // Drops the only reference while the function is still registered; the table must neither keep
    // the target alive nor call it.
    goes = nullptr;
    table.postEvent(5, CArray().add(2));
    table.postEvent(6, CArray().add(2));
    // 5 * 2 from hear alone; had the earlier registration remained as well, it would have taken 5
    // away.
    EXPECT_EQ(stays->sum, 10);

    table.registerEventHandler(5, stays.get(), &Target::hearAndLeave);
    table.postEvent(5);
    table.postEvent(5);
    // The first post takes 5 from 10 and unregisters during the call, so the second finds nobody.
    EXPECT_EQ(stays->sum, 5);
}

}  // namespace
