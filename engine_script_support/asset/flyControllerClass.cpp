/*
 * Wraps FlyController as a class table for scripts. `new` makes an instance that is itself a table
 * and finds its methods through its fallback, the class; small adapters turn script lists, numbers
 * and functions into what the C++ methods take.
 */
#include "engine_script_support/asset/FlyController.h"
#include "engine_script_support/script/bind.h"

namespace kx::engine {
namespace {

std::vector<XMATRIX4> pathOf(const Table& matrices) {
  std::vector<XMATRIX4> path;
  for (const Any& matrix : matrices.items()) path.push_back(read<XMATRIX4>(matrix));
  return path;
}

// A missing curve or type gets the default that flyWithPath also has in C++. A missing duration is
// passed on as missing, so that the engine finds one.
void fly(FlyController& self, const Table& path, const Any& object, std::optional<int> curve,
         std::optional<double> duration, std::optional<int> type) {
  self.flyWithPath(pathOf(path), object, FlyCurve(curve.value_or(int(FlyCurve::FAT_ATAN))), duration,
                   FlyObject(type.value_or(int(FlyObject::AT_USER_DATA))));
}

void setCallback(FlyController& self, const Any& callback) {
  // Nil takes the callback away; wrapped in a function, it would be called at each step.
  if (callback.isNil()) return self.setFlyTickCallback({});
  self.setFlyTickCallback([callback](const XMATRIX4& matrix, double percent, FlyController& controller) {
    // Hands over the controller's own table, so a script can compare it with the instance it made.
    call(callback, std::array<Any, 3>{matrix, percent, controller.shared_from_this()});
  });
}

Any textOf(const TableRef& self) {
  // Fourteen characters of prefix, a 64-bit address of up to 18 with its 0x, and the final zero
  // make 33, which fits.
  char text[40];
  std::snprintf(text, sizeof text, "FlyController_%p", static_cast<void*>(self.get()));
  return text;
}

// `new(construct, ...)` calls the constructor only when it is asked to.
Results create(Host3DEngine& engine, const std::weak_ptr<Table>& type, bool construct, Args arguments) {
  const auto controller = std::make_shared<FlyController>(engine);
  // The instance holds its class through the fallback, so the methods last as long as the instance
  // does.
  controller->behaviour = std::make_shared<Behaviour>(Behaviour{.fallback = type.lock(), .text = function(textOf)});
  if (construct) callMethod(*engine.globals, controller, "constructor", arguments);
  return {controller};
}

}  // namespace

TableRef makeFlyControllerClass(Host3DEngine& engine) {
  // An existing global table is extended in place: entries with the names below are replaced and
  // its others stay.
  const TableRef global = engine.globals->get("FlyController").share<Table>();
  const TableRef type = global ? global : makeTable();
  for (const auto& [name, value] : {
           // The class owns this function, so a strong pointer back to the class would keep both
           // alive for good.
           Table::Entry{"new", function([&engine, weak = std::weak_ptr(type)](bool construct, Args arguments) {
                          return create(engine, weak, construct, arguments);
                        })},
           {"constructor", function([] {})},
           {"init", function(&FlyController::init)},
           {"getCurrentPlayer", function(&FlyController::getCurrentPlayer)},
           {"flyWithPath", function(fly)},
           {"seek", function(&FlyController::seek)},
           {"isPlaying", function(&FlyController::isPlaying)},
           {"stop", function(&FlyController::stop)},
           {"pause", function(&FlyController::pause)},
           {"resume", function(&FlyController::resume)},
           {"setLoop", function(&FlyController::setLoop)},
           {"setTime", function(&FlyController::setTime)},
           {"setFlyTickCallback", function(setCallback)},
           {"release", function(&FlyController::release)},
       })
    type->set(name, value);
  return type;
}

}  // namespace kx::engine
