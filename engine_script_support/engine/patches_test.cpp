/*
 * Calls the patched classes by name, as a script would, and checks two things: what comes back and
 * what the engine was asked or told to print. The fixture gathers both kinds of text in one
 * string, and heard() returns it and empties it, so a test calls it between steps to keep one
 * step's text out of the next. Objects are made straight from the class tables in the engine's
 * globals.
 */
#include <gtest/gtest.h>

#include "engine_script_support/Environment.h"
#include "engine_script_support/script/bind.h"

namespace kx::engine {
namespace {

// The members are built before the constructor's body runs, so print and answer are set after the
// environment exists. That works because the engine's functions read both anew at each call.
class Patches : public testing::Test {
 protected:
  Patches() {
    engine.print = [this](std::string_view line) { said += line; };
    engine.answer = [this](std::string_view name, Args arguments) {
      said += name;
      // The first argument is the object that the call is made on and is left out of the text; a
      // call must therefore bring at least one argument.
      for (const Any& argument : arguments.subspan(1)) said += " " + toText(argument);
      return Results{"answer"};
    };
  }
  std::string heard() { return std::exchange(said, {}); }
  Any objectOf(std::string_view type) {
    return std::make_shared<EngineObject>(engine.globals->get(type).share<Table>());
  }
  Results ask(const Any& object, std::string_view name, const std::vector<Any>& arguments = {}) {
    return environment.callMethod(object, name, arguments);
  }

  // Declared ahead of the engine, so that it outlives the closures there that write to it.
  std::string said;
  Host3DEngine engine;
  Environment environment{engine};
};

TEST_F(Patches, soundsPassThroughTheFacade) {
  const Any audio = field(engine.globals->get("audio"), "AudioEngine");
  // The rows for playEffect show which arguments go on: the 2 and the 3 are dropped, the fifth
  // comes through as 0.5, and 1 takes its place when it is missing.
  const struct {
    std::string_view name;
    std::vector<Any> arguments;
    std::string_view asked;
  } cases[] = {
      {"playBackgroundMusic", {"night.mp3", true}, "AudioEngine.PlayBackgroundMusic night.mp3 true"},
      {"SetBackgroundMusicCurrentPosition", {3}, "AudioEngine.SetBackgroundMusicCurrentPosition 3"},
      {"playEffect", {"pop.mp3", false}, "AudioEngine.PlayEffect pop.mp3 false 1"},
      {"playEffect", {"pop.mp3", false, 2, 3, 0.5}, "AudioEngine.PlayEffect pop.mp3 false 0.5"},
      {"unloadEffect", {"pop.mp3"}, "AudioEngine.UnloadEffect pop.mp3"},
  };
  for (const auto& [name, arguments, asked] : cases) {
    EXPECT_EQ(ask(audio, name, arguments), Results{"answer"});
    EXPECT_EQ(heard(), asked);
  }
  // Preloading music gives no result and never reaches the engine.
  EXPECT_TRUE(ask(audio, "preloadBackgroundMusic", {"night.mp3"}).empty());
  EXPECT_EQ(heard(), "");
  EXPECT_EQ(ask(audio, "getInstance"), Results{audio});
}

TEST_F(Patches, worldsGiveActorsWithTheirRoots) {
  const Any world = engine.createWorld();
  const Results made = ask(world, "CreateActor", {"cube"});
  ASSERT_EQ(made.size(), 2);
  EXPECT_EQ(made[1], ask(made[0], "GetRootComponent")[0]);
  // Only text renames a clone: with 5 or nil it keeps "cube", which SpawnClone copied from the
  // actor.
  for (const auto& [name, shown] : {std::pair<Any, Any>{"copy", "copy"}, {5, "cube"}, {Any(), "cube"}})
    EXPECT_EQ(ask(ask(world, "CloneActor", {made[0], name})[0], "GetName"), Results{shown});
  // SpawnClone searches the engine's list of worlds, so the clone is nil from here on, although
  // the test still holds the world and its actor.
  engine.deleteWorld(world.share<World>());
  EXPECT_EQ(ask(world, "CloneActor", {made[0], "copy"}), Results{Any()}) << "its world is gone";

  Host3DEngine barren;
  // Replaced before the environment is made, so that the patch goes over this function. It returns
  // nothing, and the patched one has to cope without an actor to ask for its root.
  barren.type("World").set("CreateActor", function([] {}));
  Environment other(barren);
  EXPECT_TRUE(other.callMethod(barren.createWorld(), "CreateActor").empty());
}

TEST_F(Patches, objectsKeepWhatListensToThem) {
  const Any animation = objectOf("AnimationController"), listener = makeTable();
  ask(animation, "AddListener", {listener});
  // The same listener a second time must not add another field to the object.
  ask(animation, "AddListener", {listener});
  EXPECT_EQ(animation.as<EngineObject>()->fields.count(), 1);
  EXPECT_EQ(field(field(animation, "EPlayControlState"), "PS_STOP"), field(animation, "PS_STOP"));
  heard();

  for (const auto& [type, setter] : {std::pair{"EditBox", "SetDelegate"},
                                     {"VirtualListView", "SetVirtualListDelegate"},
                                     {"DynamicListView", "SetDynamicListDelegate"}}) {
    const Any view = objectOf(type);
    ask(view, setter, {"delegate"});
    EXPECT_EQ(heard(), std::string(type) + "." + setter + " delegate");
    EXPECT_EQ(field(view, "_m_delegate"), Any("delegate"));
    // A call without a delegate counts as one with nil, which clears the field.
    ask(view, setter);
    EXPECT_TRUE(field(view, "_m_delegate").isNil());
    heard();
  }
}

TEST_F(Patches, olderNamesMeanTheSame) {
  const Any label = objectOf("UiLabel");
  ask(label, "SetHAlignMent", {1});
  ask(label, "GetProtectedChildByGUIDRecrusive", {2});
  // The text names the class that the function was registered on, so a lookup that the label
  // inherits shows up under UiNode.
  EXPECT_EQ(heard(), "UiLabel.SetHAlignment 1UiNode.GetProtectedChildByGUIDRecursive 2");
  EXPECT_EQ(field(label, "XUI_MOVE"), field(label, "TOUCH_MOVED"));
  EXPECT_EQ(field(label, "XUI_CANCELED"), field(label, "TOUCH_CANCELED"));
  engine.tick(1.5);
  // The engine counts in seconds and this function in milliseconds: 1.5 becomes 1500.
  EXPECT_EQ(environment.call("Scheduler.time"), Results{1500});
  EXPECT_EQ(environment.call("FileUtility.FilePath", {"a.png"}), Results{"a.png"});
  EXPECT_EQ(ask(engine.globals->get("FileUtility"), "FilePath", {"a.png", true}), Results{"a.png"});
  // UiLabel lies below UiWidget and that below UiNode, so the first cast succeeds; EditBox is only
  // a sibling.
  EXPECT_EQ(environment.call("QNCast", {label, "UiNode"}), Results{label});
  EXPECT_EQ(environment.call("QNCast", {label, "EditBox"}), Results{Any()});
}

TEST_F(Patches, fieldsOfObjectsAreReachable) {
  const Any label = objectOf("UiLabel");
  environment.call("tovela.setObjectField", {label, "mood", "calm"});
  EXPECT_EQ(environment.call("tovela.getObjectField", {label, "mood"}), Results{"calm"});
  EXPECT_EQ(heard(), "");
  EXPECT_EQ(environment.call("tovela.getObjectField", {Any(), "mood"}), Results{Any()});
  EXPECT_EQ(heard(), "tovela.getObjectField, field name not found!\tmood");
}

TEST_F(Patches, classesInheritThroughAnEmbeddedObject) {
  const TableRef subClass = makeTable({{"own", function([] { return "own"; })}}), superClass = makeTable();
  const Any echo =
      function([](const Any& self, Args rest) { return toText(field(self, "name")) + toText(rest.size()); });
  // The functions sit in the fallback, where addClass puts those of the engine's classes and where
  // inherit looks for them.
  superClass->behaviour =
      std::make_shared<Behaviour>(Behaviour{.fallback = makeTable({{"own", echo}, {"other", echo}, {"number", 5}})});
  environment.call("QNMultipleInheritanceRegister", {subClass, Any(), "inner"});
  EXPECT_EQ(subClass->count(), 1);
  // Of the three entries "own" is there already and "number" is no function, so one is added: 1 +
  // 1 = 2.
  environment.call("QNMultipleInheritanceRegister", {subClass, superClass, "inner"});
  EXPECT_EQ(subClass->count(), 2) << "only functions, and only those that it lacks";

  const Any object = std::make_shared<EngineObject>(subClass);
  setField(object, "inner", makeTable({{"name", "inner"}, {"other", echo}}));
  EXPECT_EQ(ask(object, "own"), Results{"own"});
  // Nine arguments and the object make ten, the most that are forwarded; one more and the call
  // returns nothing.
  EXPECT_EQ(ask(object, "other", std::vector<Any>(9, 1)), Results{"inner9"});
  EXPECT_TRUE(ask(object, "other", std::vector<Any>(10, 1)).empty());
}

}  // namespace
}  // namespace kx::engine
