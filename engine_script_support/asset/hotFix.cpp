/*
 * Makes scripts load their modules anew: `clean` lists the loaded modules and sets those whose
 * name matches a pattern to nil, so that the next require() builds them again.
 */
#include "engine_script_support/asset/hotFix.h"

#include "engine_script_support/script/Pattern.h"
#include "engine_script_support/script/bind.h"

namespace kx::engine {

void cleanModules(Table& loaded, const Any& self, std::string_view pattern, const Print& print) {
  const auto shown = [](const Table::Entry& module) { return toText(module.key) + "\t" + toText(module.value); };
  // A copy, so that entries can be taken out of the table during the loop.
  const std::vector<Table::Entry> modules = loaded.entries();
  print("ready to construct hot_fix! current packages:");
  for (const Table::Entry& module : modules) print(shown(module));
  for (const Table::Entry& module : modules) {
    const std::string* name = module.key.as<std::string>();
    // Keys that are not strings stay, and so does the module that runs the clean.
    if (!name || module.value == self || !findPattern(*name, pattern)) continue;
    print("require cache  wtih:" + std::string(pattern) + " fixed =>\t" + shown(module));
    loaded.set(module.key, {});
  }
}

TableRef makeHotFix(const TableRef& loaded, Print print) {
  const TableRef module = makeTable();
  module->behaviour = std::make_shared<Behaviour>(Behaviour{.text = function([] { return "hot_fix"; })});
  // The table of loaded modules holds this module, so a strong pointer back would be a cycle. Once
  // that table is gone, `clean` does nothing.
  module->set("clean", function([weak = std::weak_ptr(loaded), print = std::move(print)](
                                    const Any& self, const std::optional<std::string>& package) {
                if (const TableRef modules = weak.lock())
                  cleanModules(*modules, self, package.value_or("Asset"), print);
              }));
  return module;
}

}  // namespace kx::engine
