/*
 * Checks flights along key transforms, both through FlyController itself and through the class
 * that scripts get, as well as the reloading of modules and the conversions of rotations. Most
 * flight tests share a fixture whose callback writes each step down as "x@percent"; a test moves
 * time on with engine.tick() and then compares what steps() hands out. Paths mostly run along x
 * with a linear curve, so the expected place is simply the percentage of the way.
 */
#include <gtest/gtest.h>

#include "engine_script_support/Environment.h"
#include "engine_script_support/asset/FlyController.h"
#include "engine_script_support/asset/hotFix.h"
#include "engine_script_support/host/rotations.h"
#include "engine_script_support/script/bind.h"
#include "engine_script_support/values/text.h"

namespace kx::engine {
namespace {

// Turns first and moves afterwards, so the turn leaves the place alone and _41 is x whatever the
// angle.
XMATRIX4 at(double x, double turn = 0) {
  XMATRIX4 matrix, place;
  matrix.RotateZ(turn);
  place.Translate(x, 0, 0);
  return matrix * place;
}

// The order of the members matters: the flight refers to the engine, and the callbacks write to
// the two strings, so the strings are declared first and destroyed last. The callback is set
// before any init(), which then attaches the listener.
class Flights : public testing::Test {
 protected:
  Flights() {
    engine.print = [this](std::string_view line) { said.append(line).append("\n"); };
    flight->setFlyTickCallback([this](const XMATRIX4& matrix, double percent, FlyController&) {
      seen += toText(matrix._41) + "@" + toText(percent) + " ";
    });
  }
  // Empties the record as it reads it, so each check sees only the steps since the one before.
  std::string steps() { return std::exchange(seen, {}); }

  std::string said, seen;
  Host3DEngine engine;
  const std::shared_ptr<FlyController> flight = std::make_shared<FlyController>(engine);
};

// Covers a way of 4 with its second point after 1, a path that stays in place, a single point and
// no point at all.
TEST(FlyPaths, countTheWay) {
  for (const auto& [path, percents] :
       {std::pair<std::vector<XMATRIX4>, std::vector<double>>{{at(0), at(1), at(4)}, {0, 0.25, 1}},
        {{at(2), at(2), at(2)}, {0, 0, 1}},
        {{at(2)}, {1}},
        {{}, {}}})
    EXPECT_EQ(percentsOf(path), percents);
}

TEST_F(Flights, tellEachStep) {
  EXPECT_FALSE(flight->isPlaying());
  flight->init(engine.createWorld());
  EXPECT_EQ(said, "fly controller(User.Vela.animControler.1) setuped....\n");
  flight->flyWithPath({});
  EXPECT_FALSE(flight->isPlaying());

  flight->flyWithPath({at(0), at(1), at(4)}, {}, FlyCurve::FAT_LINEAR, 2);
  // One of 2 seconds is half the way of 4, so x is 2, although the middle point of the path lies
  // at 1.
  engine.tick(1);
  EXPECT_EQ(steps(), "2@0.5 ");
  flight->seek(0.25);
  EXPECT_EQ(steps(), "1@0.25 ");
  flight->pause();
  engine.tick(1);
  EXPECT_EQ(steps(), "");
  flight->resume();
  flight->setTime(1.5);
  // The clock was set to 1.5 and moves on to 1.75 of 2 seconds, which is 0.875 of the way, or x =
  // 3.5.
  engine.tick(0.25);
  EXPECT_EQ(steps(), "3.5@0.875 ");
  // A tick far beyond the end is reported as exactly 1 and ends the flight.
  engine.tick(5);
  EXPECT_EQ(steps(), "4@1 ");
  EXPECT_FALSE(flight->isPlaying());
  flight->seek(0.5);
  EXPECT_EQ(steps(), "") << "it has been flown to its end";

  flight->flyWithPath({at(0), at(4)});
  flight->stop();
  flight->seek(0.5);
  EXPECT_EQ(steps(), "2@0.5 ") << "its path is still there";
  flight->flyWithPath({at(0), at(4)});
  flight->flyWithPath({});
  EXPECT_FALSE(flight->isPlaying());
  flight->flyWithPath({at(0), at(4)});
  flight->setLoop(true);
  // No duration was given, and 2 seconds bring it to 0.5, so a way of 4 takes 4 seconds.
  engine.tick(2);
  EXPECT_EQ(steps(), "2@0.5 ") << "as long as the way, and at half time in its middle";
  // Now 6 seconds have gone by, more than the flight's 4, and only the loop keeps it playing.
  engine.tick(4);
  EXPECT_TRUE(flight->isPlaying());
  steps();
  flight->release();
  engine.tick(1);
  EXPECT_EQ(steps(), "");
  EXPECT_TRUE(engine.flyControllers.empty());
}

// seek() reports the percentage it was given, 1.5, with the last place. It moves the clock too: a
// tick of 0.1 seconds would otherwise reach only a twentieth of the 2 seconds, yet it ends the
// flight.
TEST_F(Flights, endWhenSomebodyLooksBeyondTheEnd) {
  flight->init(engine.createWorld());
  flight->flyWithPath({at(0), at(4)}, {}, FlyCurve::FAT_ATAN, 2);
  flight->seek(1.5);
  EXPECT_EQ(steps(), "4@1.5 ");
  engine.tick(0.1);
  EXPECT_EQ(steps(), "4@1 ");
  EXPECT_FALSE(flight->isPlaying());
}

// Each case is looked at halfway, within a tolerance, and at its end, where the actor must have
// exactly the last transform of the path. The cases differ in how much of a turn can still be read
// from a matrix once a scale has mirrored or flattened it.
TEST_F(Flights, arriveAtTheirLastTransform) {
  XMATRIX4 mirror, half, flat, line, point, small, pole, thin;
  mirror.Scale(1, -2, 1);
  half.Scale(1, -0.5, 1);  // between 1 and -2
  flat.Scale(1, 1, 0);
  line.Scale(0, 2, 0);
  point.Scale(0, 0, 0);
  small.Scale(0.5, 0.5, 0.5);
  pole.Scale(0, 0, 1);
  thin.Scale(0.5, 0.5, 1);
  const struct {
    const char* name;
    std::vector<XMATRIX4> path;
    // The distances are 0, 4 and 4, so the last two points both lie at 1. Halfway nothing has
    // turned yet, but the end must be the third transform and not the second.
    XMATRIX4 halfway;
  } cases[] = {
      {"turns on the spot", {at(0), at(4), at(4, 1)}, at(2)},
      {"mirrored", {mirror * at(0), mirror * at(4, 1)}, mirror * at(2, 0.5)},
      {"becomes mirrored", {XMATRIX4(XMATRIX4::IDENTITY), mirror * at(4)}, half * at(2)},
      {"flat", {flat * at(0, 1), flat * at(4, 2)}, flat * at(2, 1.5)},
      {"a line", {line * at(0, 1), line * at(4, 2)}, line * at(2, 1.5)},
      {"grows out of nothing", {point * at(0, 1), at(4, 1)}, small * at(2, 1)},
      {"shrinks to nothing", {at(0, 1), point * at(4, 1)}, small * at(2, 1)},
      {"shrinks to a line", {at(0, 1), pole * at(4, 1)}, thin * at(2, 1)},
  };
  // The actor and the flight must share a world, so init() gets the one that createWorld() has
  // just added.
  const auto actor = engine.createActor(*engine.createWorld());
  flight->init(engine.worlds.front());
  for (const auto& [name, path, halfway] : cases) {
    flight->flyWithPath(path, actor, FlyCurve::FAT_LINEAR, 2, FlyObject::AT_ACTOR);
    engine.tick(1);
    EXPECT_TRUE(equalsWithin(actor->place, halfway, 1e-9)) << name << toText(actor->place);
    engine.tick(1);
    EXPECT_EQ(actor->place, path.back()) << name;
  }
}

// NaN and minus infinity must not leave a flight hanging. A seek to NaN is ignored, while such a
// time or duration makes the next tick report the last point and end the flight, even when it
// loops.
TEST_F(Flights, endAfterANumberThatIsNone) {
  flight->init(engine.createWorld());
  const auto fly = [&](double duration) { flight->flyWithPath({at(0), at(4)}, {}, FlyCurve::FAT_LINEAR, duration); };
  fly(2);
  flight->seek(NAN);
  EXPECT_EQ(steps(), "");
  engine.tick(1);
  EXPECT_EQ(steps(), "2@0.5 ") << "it has moved nothing";

  // With the loop on, a time that never reaches the end could otherwise keep the flight playing
  // for good.
  for (const bool loops : {false, true}) {
    flight->setLoop(loops);
    for (const double time : {double(NAN), -double(INFINITY)}) {
      fly(2);
      flight->setTime(time);
      engine.tick(1);
      EXPECT_EQ(steps(), "4@1 ") << time;
      EXPECT_FALSE(flight->isPlaying());
    }
    fly(NAN);
    engine.tick(1);
    EXPECT_EQ(steps(), "4@1 ");
    EXPECT_FALSE(flight->isPlaying());
  }
}

// An exception from a callback inside tick() goes to engine.warn once, and the other flight still
// gets its step. seek() runs the callback directly, so there the exception reaches the caller.
TEST_F(Flights, goOnWhenTheCallbackOfAnotherFails) {
  std::vector<std::string> warned;
  engine.warn = [&](std::string_view line) { warned.emplace_back(line); };
  const auto broken = std::make_shared<FlyController>(engine);
  broken->init(engine.createWorld());
  broken->setFlyTickCallback([](const XMATRIX4&, double, FlyController&) { throw ScriptError("broken"); });
  flight->init(engine.worlds.front());
  for (FlyController* each : {broken.get(), flight.get()})
    each->flyWithPath({at(0), at(4)}, {}, FlyCurve::FAT_LINEAR, 2);
  engine.tick(1);
  EXPECT_EQ(steps(), "2@0.5 ");
  EXPECT_EQ(warned.size(), 1);
  EXPECT_THROW(broken->seek(0.5), ScriptError) << "who calls it himself hears of it";
}

// The callback owns the controller that stores it, a cycle that would never be freed by itself.
// Once the inner block ends, only the callback and the player's listener hold the controller, and
// release() drops both.
TEST_F(Flights, areFreedAfterTheirReleaseThoughTheirCallbackKnowsThem) {
  std::weak_ptr<FlyController> released;
  {
    const auto own = std::make_shared<FlyController>(engine);
    released = own;
    own->init(engine.createWorld());
    own->setFlyTickCallback([own](const XMATRIX4&, double, FlyController&) { own->release(); });
    own->flyWithPath({at(0)});
  }
  engine.tick(1);
  EXPECT_TRUE(released.expired());
}

// The callback starts a new flight from within the last step of the old one. The first two ends
// each start a path of a single point, which is over at the next tick; the third starts none, so
// the fourth tick leaves the count at 3.
TEST_F(Flights, mayFollowOneAnother) {
  flight->init(engine.createWorld());
  int flights = 0;
  flight->setFlyTickCallback([&](const XMATRIX4&, double percent, FlyController& own) {
    if (percent >= 1 && ++flights < 3) own.flyWithPath({at(flights)});
  });
  flight->flyWithPath({at(0), at(1)}, {}, FlyCurve::FAT_LINEAR, 1);
  for (const int flown : {1, 2, 3, 3}) {
    engine.tick(1);
    EXPECT_EQ(flights, flown);
  }
  EXPECT_FALSE(flight->isPlaying());
}

// What the engine does to finish the old flight must not throw away a path that the callback has
// just set up, even though that path is already stopped.
TEST_F(Flights, keepAPathThatIsSetUpWhenTheLastEnds) {
  flight->init(engine.createWorld());
  flight->setFlyTickCallback([](const XMATRIX4&, double, FlyController& own) {
    own.setFlyTickCallback({});
    own.flyWithPath({at(0), at(4)});
    own.stop();
  });
  flight->flyWithPath({at(0), at(1)}, {}, FlyCurve::FAT_LINEAR, 1);
  engine.tick(1);
  // Asks the player itself, because the controller has no callback any more and its own seek()
  // returns nothing.
  EXPECT_TRUE(flight->getCurrentPlayer()->seek(0.5));
}

// After the inner block no script variable holds the controller. Its listener does, so both steps
// still arrive, until the callback releases it at the end.
TEST_F(Flights, goOnWhenTheirScriptForgetsThem) {
  Environment environment(engine);
  const Any world = engine.createWorld();
  {
    const Any self = call(field(environment.require("Asset.AnimController"), "new"), {})[0];
    environment.callMethod(self, "init", {world});
    EXPECT_EQ(field(self, "world"), world);
    environment.callMethod(self, "setFlyTickCallback", {function([&](const XMATRIX4&, double percent, const Any& own) {
                             seen += toText(percent) + " ";
                             if (percent >= 1) environment.callMethod(own, "release");
                           })});
    environment.callMethod(self, "flyWithPath", {makeList({at(0), at(4)}), Any(), 0, 2});
  }
  engine.tick(1);
  engine.tick(1);
  EXPECT_EQ(steps(), "0.5 1 ");
  EXPECT_TRUE(engine.flyControllers.empty());
}

TEST_F(Flights, moveActorsAndShareAPlayer) {
  // Must be set before init(), which chooses between a player of its own and the shared one.
  engine.hasFlyControllerManager = false;
  const auto world = engine.createWorld();
  const auto actor = engine.createActor(*world);
  flight->init(world);
  EXPECT_EQ(flight->getCurrentPlayer(), engine.sharedFlyController);
  flight->setFlyTickCallback({});
  flight->flyWithPath({at(0), at(2, 1)}, actor, FlyCurve::FAT_LINEAR, 1, FlyObject::AT_ACTOR);
  // A quarter of the way from 0 to 2 is 0.5, and a quarter of the turn is 0.25.
  flight->seek(0.25);
  EXPECT_TRUE(equalsWithin(actor->place, at(0.5, 0.25), 1e-9)) << "without a callback nobody else hears of it";
  flight->flyWithPath({at(0), at(2)}, actor->root, FlyCurve::FAT_LINEAR, 1, FlyObject::AT_COMPONENT);
  engine.tick(0.5);
  EXPECT_EQ(actor->root->place, at(1));
  flight->release();
  EXPECT_TRUE(flight->isPlaying()) << "others may fly with it";
}

// Goes through the script's view from `new` to `release`. One of 4 seconds gives 0.25 and x = 1,
// and the instance that the callback gets must equal the one that `new` returned.
TEST_F(Flights, obeyScripts) {
  Environment environment(engine);
  const Any type = environment.require("Asset.AnimController");
  const Any self = call(field(type, "new"), std::array<Any, 1>{true})[0];
  const auto ask = [&](std::string_view name, const std::vector<Any>& arguments = {}) {
    return firstOf(environment.callMethod(self, name, arguments));
  };
  EXPECT_TRUE(toText(self).starts_with("FlyController_0x"));
  ask("init", {engine.createWorld()});
  ask("setFlyTickCallback", {function([&](const XMATRIX4& matrix, double percent, const Any& instance) {
        seen += toText(matrix._41) + "@" + toText(percent) + (instance == self ? " own" : " other");
      })});
  ask("flyWithPath", {makeList({at(0), at(4)}), Any(), engine.type("FlyAnimationController").get("FAT_LINEAR"), 4});
  engine.tick(1);
  EXPECT_EQ(steps(), "1@0.25 own");
  EXPECT_EQ(ask("isPlaying"), Any(true));
  ask("release");
  // After its release the controller has no player left, which counts as not playing.
  EXPECT_EQ(ask("isPlaying"), Any(false));
}

// Each seek calls the callback again, which seeks again. The recursion must end in a script error
// that tick() hands to engine.warn, not in a crash of the process.
TEST_F(Flights, refuseCallbacksThatCallThemWithoutEnd) {
  Environment environment(engine);
  std::string warned;
  engine.warn = [&](std::string_view line) { warned += line; };
  const Any self = call(field(environment.require("Asset.AnimController"), "new"), {})[0];
  environment.callMethod(self, "init", {engine.createWorld()});
  environment.callMethod(
      self, "setFlyTickCallback",
      {function([&](const Any&, double percent, const Any& own) { environment.callMethod(own, "seek", {percent}); })});
  environment.callMethod(self, "flyWithPath", {makeList({at(0), at(4)}), Any(), 0, 2});
  engine.tick(1);
  EXPECT_NE(warned.find("stack overflow"), warned.npos) << warned;
  // Takes the listener off the player; otherwise the two would go on holding each other.
  environment.callMethod(self, "release");
}

// Of five entries three stay: the hot fix itself, "Other", which does not match, and 7, whose key
// is no string. "My.Assets" goes as well, since the default pattern may match anywhere in a name.
TEST_F(Flights, modulesAreReadAnewAfterAHotFix) {
  Environment environment(engine);
  const Any hotFix = environment.require("Asset.hotFix"), flights = environment.require("Asset.AnimController");
  Table& loaded = *engine.loadedModules;
  for (const auto& [name, value] : {Table::Entry{"My.Assets", 1}, {"Other", 2}, {7, 3}}) loaded.set(name, value);
  EXPECT_EQ(toText(hotFix), "hot_fix");
  environment.callMethod(hotFix, "clean");
  EXPECT_EQ(said,
            "ready to construct hot_fix! current packages:\n"
            "Asset.hotFix\thot_fix\nAsset.AnimController\t" +
                toText(flights) +
                "\nMy.Assets\t1\nOther\t2\n7\t3\n"
                "require cache  wtih:Asset fixed =>\tAsset.AnimController\t" +
                toText(flights) +
                "\n"
                "require cache  wtih:Asset fixed =>\tMy.Assets\t1\n");
  EXPECT_EQ(loaded.count(), 3);
  // No global table named FlyController exists here, so the class is built as a new table.
  EXPECT_FALSE(environment.require("Asset.AnimController") == flights);
  EXPECT_EQ(environment.require("Asset.hotFix"), hotFix);
}

// Compares turned vectors and not components, because a quaternion and its negative stand for the
// same turn.
TEST(Rotations, turnIntoOneAnotherAndBack) {
  const Conversions engine = usualConversions();
  for (const XQUATERNION& turn :
       {XQUATERNION(1, 0, 0, 0), {0, 1, 0, 0}, {0.5, -0.5, 0.5, 0.5}, {0.9, 0.1, -0.2, 0.3}}) {
    const XQUATERNION q = XQUATERNION(turn).Normalize();
    const XVECTOR3 v(1, 2, 3), turned = q * v;
    XQUATERNION back;
    EXPECT_TRUE((v * q.ConvToMatrix(engine)).IsEquals(turned, 1e-9));
    back.ConvFromMatrix(engine, q.ConvToMatrix(engine));
    EXPECT_TRUE((back * v).IsEquals(turned, 1e-9));
    const auto [axis, angle] = q.ConvertToAxisAngle(engine);
    back.ConvertFromAxisAngle(engine, axis, angle);
    EXPECT_TRUE((back * v).IsEquals(turned, 1e-9));
    const XVECTOR3 angles = q.ConvToEulerAngle(engine);
    EXPECT_TRUE((back.ConvFromEulerAngle(engine, angles.x, angles.y, angles.z) * v).IsEquals(turned, 1e-6));
    XMATRIX4 stretched;
    // The scale is applied before the turn, and the conversion has to take it out again to find
    // the same rotation.
    stretched.Scale(2, 3, 0.5);
    back.ConvFromMatrix(engine, stretched * q.ConvToMatrix(engine));
    EXPECT_TRUE((back * v).IsEquals(turned, 1e-9)) << "a scale is no turn";
    EXPECT_TRUE((back.RotationFromTo(engine, v, turned) * v).IsEquals(turned, 1e-9));
    // Between opposite vectors the axis is not determined, so only the result is checked: v must
    // land on its negative.
    EXPECT_TRUE((back.RotationFromTo(engine, v, v * -1) * v).IsEquals(v * -1, 1e-9));
  }
}

}  // namespace
}  // namespace kx::engine
