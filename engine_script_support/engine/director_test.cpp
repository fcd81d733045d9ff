/*
 * Tests the director's stack, the script classes around it and the gesture callbacks. Scenes write
 * their hooks into a shared log, and the tests compare that log with the expected order, mostly
 * while hooks push or pop in the middle of a push or pop. Some tests work through C++ and others
 * through the script tables, which must lead to the same stack and lists. Errors thrown by
 * callbacks are followed to the place where they are warned of or come out.
 */
#include <gtest/gtest.h>

#include "engine_script_support/Environment.h"
#include "engine_script_support/script/bind.h"

namespace kx::engine {
namespace {

using Log = std::vector<std::string>;

// Writes down each of its hooks.
class Scene : public QNWorldController {
 public:
  Scene(Host3DEngine& engine, const std::string& name, Log& log)
      : QNWorldController(engine, name), m_name(name), m_log(log) {}
  void onStart() override { hook("start"); }
  void onPause() override { hook("pause"); }
  void onResume() override { hook("resume"); }
  void onEnd() override { hook("end"); }
  void onTick(double delta) override { hook("tick " + toText(delta)); }
  // Run in the middle of the hook, to push or pop from there.
  std::function<void()> whileStarted, whilePaused;

 private:
  void hook(const std::string& what) {
    m_log.push_back(m_name + " " + what);
    auto& meanwhile = what == "start" ? whileStarted : whilePaused;
    // Emptied before it is run, so it runs only once. A push from whilePaused pauses the same
    // scene again, and with the function still in place that would go on without end.
    if ((what == "start" || what == "pause") && meanwhile) std::exchange(meanwhile, nullptr)();
  }
  const std::string m_name;
  Log& m_log;
};

class Directors : public testing::Test {
 protected:
  std::shared_ptr<Scene> scene(const std::string& name) { return std::make_shared<Scene>(engine, name, log); }
  // Empties the log as it reads it, so each expectation covers only what came since the last one.
  Log logged() { return std::exchange(log, {}); }

  // Declared first and so destroyed last: scenes left on the stack refer to the log and the
  // engine, and the environment refers to the engine.
  Log log;
  Host3DEngine engine;
  Environment environment{engine};
  Director& director = environment.director();
};

// The plain course: two pushes, a tick, then pops until nothing is left.
TEST_F(Directors, callTheHooksInTheirOrder) {
  const auto hall = scene("hall"), room = scene("room");
  director.PushWorldController(hall);
  EXPECT_EQ(logged(), (Log{"hall start", "hall resume"}));
  director.PushWorldController(room);
  // The new scene starts before the one below pauses, and resumes only after that.
  EXPECT_EQ(logged(), (Log{"room start", "hall pause", "room resume"}));
  EXPECT_EQ(engine.viewport->world, room->GetWorld());

  const auto scenery = room->Create2DPhysicalScene("table");
  engine.tick(0.5);
  EXPECT_EQ(logged(), Log{"room tick 0.5"});
  // Nobody told the physics scene of the tick; the controller passed the delta of 0.5 on to it.
  EXPECT_EQ(scenery->time, 0.5);

  const auto listener = std::make_shared<EventListener>();
  listener->on(Tick, [&](const Any&, const Any&) { log.push_back("listener"); });
  // Added with room as its target, so the pop of room removes it.
  engine.events->add(listener, room);
  director.PopWorldController();
  // The scene below resumes before the popped one ends.
  EXPECT_EQ(logged(), (Log{"room pause", "hall resume", "room end"}));
  EXPECT_EQ(engine.viewport->world, hall->GetWorld());
  EXPECT_EQ(engine.worlds.size(), 1);
  engine.tick(1);
  EXPECT_EQ(logged(), Log{"hall tick 1"}) << "the listener of the other one went with it";

  director.PopWorldController();
  // One pop more than there are scenes: with an empty stack it does nothing.
  director.PopWorldController();
  logged();
  engine.tick(1);
  EXPECT_TRUE(log.empty());
}

// Hooks change the stack during a pop, which must still remove the scene it began with.
TEST_F(Directors, holdOnToTheTwoThatWereMeant) {
  const auto hall = scene("hall"), room = scene("room");
  director.PushWorldController(hall);
  director.PushWorldController(room);
  logged();
  room->whilePaused = [&] { director.PushWorldController(scene("guest")); };
  director.PopWorldController();
  // Room pauses twice: first for its pop, then because the guest is pushed onto it. The pop then
  // takes room out from under the guest. Hall doesn't resume, as it isn't on top.
  EXPECT_EQ(logged(), (Log{"room pause", "guest start", "room pause", "guest resume", "room end"}));
  EXPECT_EQ(engine.viewport->world, director.GetTopWorldController()->GetWorld()) << "the guest's";
  // A reference to the live items, so the last check of this test sees the stack as it is by then.
  const std::vector<Any>& stack = director.GetRunningWorldController()->items();
  ASSERT_EQ(stack.size(), 2);
  EXPECT_EQ(stack[0], Any(hall));

  // Not used by the next pop, which removes the guest and only resumes hall. The pop after that
  // pauses hall, whose hook pops again: the inner call finds hall already leaving, skips the hook
  // and removes it, and the outer one finds it gone. Hence one pause and one end.
  hall->whilePaused = [&] { director.PopWorldController(); };
  director.PopWorldController();
  logged();
  director.PopWorldController();
  EXPECT_EQ(logged(), (Log{"hall pause", "hall end"}));
  EXPECT_TRUE(stack.empty());
}

// The same from a script hook, which first refuses by an error and then pops its own scene.
TEST_F(Directors, letAControllerPopItselfWhenItPauses) {
  const auto hall = scene("hall");
  const auto room = std::make_shared<QNWorldController>(engine, "room");
  const Any qnDirector = engine.globals->get("_G_Director");
  bool stays = true;
  room->set("onPause", function([&] {
              log.push_back("room pause");
              if (stays) throw ScriptError("not yet");
              environment.callMethod(qnDirector, "PopScene");
            }));
  director.PushWorldController(hall);
  director.PushWorldController(room);
  logged();
  // The error leaves the pop before anything is removed, and room is no longer marked as leaving.
  // Without that the second try would skip its hook.
  EXPECT_THROW(director.PopWorldController(), ScriptError);
  stays = false;
  director.PopWorldController();
  // The log wasn't read after the failed try, so it holds both pauses. Room has no onEnd, so its
  // end leaves no line.
  EXPECT_EQ(logged(), (Log{"room pause", "room pause", "hall resume"})) << "who stayed is asked again";
  EXPECT_EQ(director.GetRunningWorldController()->items(), std::vector<Any>{hall});
}

TEST_F(Directors, letAControllerLeaveOrPassOnWhenItStarts) {
  const auto hall = scene("hall"), room = scene("room"), lobby = scene("lobby");
  director.PushWorldController(hall);
  logged();
  // Room is gone when its push goes on, so that push stops there and doesn't pause hall. Hall
  // still gets a resume, from the inner pop.
  room->whileStarted = [&] { director.PopWorldController(); };
  director.PushWorldController(room);
  EXPECT_EQ(logged(), (Log{"room start", "room pause", "hall resume", "room end"}));
  lobby->whileStarted = [&] { director.PushWorldController(scene("table")); };
  director.PushWorldController(lobby);
  // The inner push runs to its end first. The outer one then pauses hall, which was below lobby
  // when it began, but doesn't resume lobby, since table is on top.
  EXPECT_EQ(logged(), (Log{"lobby start", "table start", "lobby pause", "table resume", "hall pause"}));
}

TEST_F(Directors, runScenesOfScripts) {
  const auto hook = [&](const std::string& name) {
    // Reads the name from the receiver, which shows that the hook was called with the instance and
    // not with its class.
    return function([this, name](const Any& self, const Any& argument) {
      log.push_back(toText(field(self, "name")) + " " + name + (argument.isNil() ? "" : " " + toText(argument)));
    });
  };
  const Any base = engine.globals->get("QNWorldController");
  // Stage gets onStart and onTick as its own members and the rest, such as new and GetWorld, from
  // the base.
  const Any type = environment.call(
      "XVelaClass", {"Stage", base, makeTable({{"onStart", hook("start")}, {"onTick", hook("tick")}})})[0];
  const Any stage = environment.callMethod(type, "new", {"stage"})[0];
  const Any qnDirector = field(engine.globals->get("qn"), "Director"),
            running = environment.callMethod(qnDirector, "GetRunningScene")[0];
  environment.callMethod(qnDirector, "PushScene", {stage});
  engine.tick(2);
  EXPECT_EQ(logged(), (Log{"stage start", "stage tick 2"}));
  // Set on the instance, it goes before the function of the class. It gets no delta, so the log
  // line has no number, and onTick isn't reached.
  setField(stage, "__tick__", hook("ticks by itself"));
  engine.tick(2);
  EXPECT_EQ(logged(), Log{"stage ticks by itself"});
  EXPECT_EQ(toText(field(stage, "XClassName")), "Stage");
  EXPECT_EQ(running.as<Table>()->items(), std::vector{stage}) << "taken before, it shows the push";
  EXPECT_EQ(environment.callMethod(qnDirector, "GetTopScene")[0], stage);
  EXPECT_EQ(environment.callMethod(stage, "GetWorld")[0], Any(engine.viewport->world));
  EXPECT_THROW(environment.callMethod(qnDirector, "PushScene", {makeTable()}), ScriptError);
  environment.callMethod(qnDirector, "PopScene");

  const Any unnamed = environment.callMethod(engine.globals->get("qn"), "Class")[0];
  // The class name alone: with neither super nor members nothing else is put into it.
  EXPECT_EQ(unnamed.as<Table>()->count(), 1);
  EXPECT_EQ(toText(field(unnamed, "XClassName")), "UnnamedClass");
}

TEST_F(Directors, speakForTheEngine) {
  // Set after the environment was built, so the answer below shows that the version is read at the
  // call.
  engine.version = "7.1";
  const Any self = engine.globals->get("_G_Director");
  const auto ask = [&](std::string_view name, const std::vector<Any>& arguments = {}) {
    return firstOf(environment.callMethod(self, name, arguments));
  };
  EXPECT_EQ(ask("GetInstance"), self);
  EXPECT_EQ(ask("GetEngineVersion"), Any("7.1"));
  EXPECT_EQ(ask("IsRunning"), Any(true));
  ask("SetTag", {"night"});
  EXPECT_EQ(ask("GetTag"), Any("night"));
  ask("EnableClearColor", {false});
  EXPECT_FALSE(engine.viewport->clears);
  EXPECT_EQ(firstOf(environment.call("_G_Director.GetXWindow")), engine.globals->get("g_pXWindow"));
  EXPECT_EQ(environment.call("PlatformWindow.GetViewport"), Results{engine.viewport});

  std::string warned;
  engine.warn = [&](std::string_view line) { warned = line; };
  // The function lies in the class Physics2DManager, and the manager is reached by its older
  // global name. It does nothing but warn.
  environment.callMethod(engine.globals->get("g_pIX2DPhysicalManager"), "Init");
  EXPECT_EQ(warned, "IX2DPhysicalManager:Init 无效API");
}

TEST_F(Directors, areHeardThoughOthersFail) {
  std::vector<std::string> warned;
  engine.warn = [&](std::string_view line) { warned.emplace_back(line); };
  const Any broken = function([] { throw ScriptError("broken"); });
  const auto failing = std::make_shared<EventListener>();
  failing->on(Tick, [&](const Any&, const Any&) { call(broken, {}); });
  // Added before the first push, at which the director begins to listen, so the failing listener
  // comes ahead of it.
  engine.events->add(failing);
  director.PushWorldController(scene("hall"));
  logged();
  engine.tick(1);
  EXPECT_EQ(logged(), Log{"hall tick 1"});
  // The error was caught and warned of once, and hall ticked all the same.
  EXPECT_EQ(warned.size(), 1);

  GestureManager& gestures = environment.gestures();
  for (const Any& callback : {broken, Any(function([&] { log.push_back("click"); }))})
    gestures.On(GestureManager::CLICK, callback);
  engine.click(1);
  EXPECT_EQ(logged(), Log{"click"});
  // One warning from the tick and one from the click; the second callback was still run.
  EXPECT_EQ(warned.size(), 2);
}

TEST_F(Directors, refuseScriptsThatCallThemselvesWithoutEnd) {
  std::vector<std::string> warned;
  engine.warn = [&](std::string_view line) { warned.emplace_back(line); };
  const Any type = engine.globals->get("QNWorldController"), self = engine.globals->get("_G_Director");
  const auto push = [&] { environment.callMethod(self, "PushScene", {environment.callMethod(type, "new")[0]}); };
  // Set on the class, so each new controller finds it: starting one pushes the next, whose start
  // pushes another. The nesting must end in a ScriptError.
  setField(type, "onStart", function(push));
  EXPECT_THROW(push(), ScriptError);

  const Any list = makeList({1});
  // The function hands itself to table.walk for a list of one element, so each call leads to one
  // more.
  const std::function<void()> walk = [&] { environment.call("table.walk", {list, function(walk)}); };
  EXPECT_THROW(walk(), ScriptError);

  // Two that send each click on to all: had each its own error for itself, they would take turns for ages.
  for (int i = 0; i < 2; ++i)
    environment.gestures().On(GestureManager::CLICK, function([&](const Any&, const Any& at) {
                                environment.call("xui.GestureManager._onClick", {at});
                              }));
  engine.click(1);
  // One for each of the two entries in the outer click. Errors from the clicks sent on inside
  // climb up to these and aren't warned of separately.
  EXPECT_EQ(warned.size(), 2);
}

// Runs without a director, since gestures need only the engine and the environment.
TEST(Gestures, reachThoseWhoAskedForThem) {
  Host3DEngine engine;
  Environment environment(engine);
  GestureManager& gestures = environment.gestures();
  std::string heard;
  const auto hearer = [&](const std::string& name) {
    return function([&heard, name](const Any& owner, const Any& argument) {
      // Makes "a1! " from callback a, owner 1 and the argument "!", so the text shows who was
      // called, for whom and in which order.
      heard += name + toText(owner) + toText(argument) + " ";
    });
  };
  const auto click = [&] {
    heard.clear();
    engine.click("!");
    return heard;
  };
  const Any a = hearer("a"), b = hearer("b"), owner = makeTable({{"XType", "owner"}});
  // No listener is there until somebody asks for gestures.
  EXPECT_TRUE(engine.globals->get("xui").as<Table>()->get("_glister").isNil());

  gestures.On(GestureManager::CLICK, a, 1);
  gestures.On(GestureManager::CLICK, b, 2);
  gestures.On(GestureManager::CLICK, a, 3);
  gestures.On(GestureManager::TOUCH_MOVE, a, 4);
  // The entry for touch moves stays silent: a click runs only its own list.
  EXPECT_EQ(click(), "a1! b2! a3! ");
  gestures.Off(GestureManager::CLICK, a);
  EXPECT_EQ(click(), "a1! b2! ") << "the last one goes, once";
  // No list exists for this type, and removing from it does nothing.
  gestures.Off(GestureManager::TOUCH_PINCH, a);

  // A callback takes the next one away and adds another.
  const Any meddler = function([&](const Any&, const Any&) {
    gestures.Off(GestureManager::CLICK, b);
    gestures.On(GestureManager::CLICK, b, 5);
  });
  gestures.Clear();
  EXPECT_EQ(click(), "");
  gestures.On(GestureManager::CLICK, meddler);
  gestures.On(GestureManager::CLICK, b, 1);
  // The meddler itself writes nothing. The old b was removed before its turn, and the new one was
  // added after the click had begun.
  EXPECT_EQ(click(), "");
  gestures.Off(GestureManager::CLICK, meddler);
  EXPECT_EQ(click(), "b5! ");

  // As scripts do it; an owner's entries go from all five types, but from no other.
  gestures.Clear();
  const Any manager = field(engine.globals->get("xui"), "GestureManager");
  // The last type isn't one of the five constants, yet On accepts it and makes a list for it.
  for (const Any& type : {field(manager, "CLICK"), field(manager, "TOUCH_ROTATE_EVENT"), Any("shake")})
    environment.callMethod(manager, "On", {type, a, owner});
  environment.callMethod(manager, "Off", {owner});
  EXPECT_EQ(click(), "");
  // The list stays in the table, only without entries; Clear would have taken the list away too.
  EXPECT_TRUE(field(manager, GestureManager::TOUCH_ROTATE_EVENT).as<Table>()->items().empty());
  EXPECT_EQ(field(manager, "shake").as<Table>()->items().size(), 1);
  // Off is a function in the same table, so it can't serve as a type.
  EXPECT_THROW(gestures.On("Off", a), ScriptError);
  // Called with a dot and nil in the receiver's place, which can't be taken as a table.
  EXPECT_THROW(environment.call("xui.GestureManager.On", {Any(), "click_action", a}), ScriptError);

  // The listener was added long before, but it looks the function up at each click and so finds
  // the new one.
  setField(manager, "_onClick", function([&](const std::string& argument) { heard = "instead" + argument; }));
  EXPECT_EQ(click(), "instead!");
}

}  // namespace
}  // namespace kx::engine
