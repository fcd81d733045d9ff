/*
 * Walks the views below a window, collects the text fields that would take a touch at their own
 * centre, and focuses the one after the field being typed in.
 */
#include "platform/views/focusNext.h"

#include <algorithm>
#include <vector>

#include "platform/views/PageWindow.h"
#include "platform/views/ViewBackend.h"

namespace kx {
namespace {

void findFields(PageWindow& window, HostView& view, std::vector<HostView*>& found) {
  if (ViewBackend::textTarget(view) && ViewBackend::takerAt(window, view.frameInWindow().center()) == &view)
    found.push_back(&view);
  for (const Ref<HostView>& child : view.children()) findFields(window, *child, found);
}

}  // namespace

void focusNext(PageWindow& window, bool backwards) {
  std::vector<HostView*> fields;
  findFields(window, window, fields);
  if (fields.empty()) return;
  if (backwards) std::ranges::reverse(fields);
  const TextTarget* typing = window.typing();
  const auto now = std::ranges::find_if(
      fields, [typing](HostView* field) { return typing && ViewBackend::textTarget(*field) == typing; });
  // Without a current field, or behind the last, it starts over; backwards the list is already
  // reversed.
  window.focus(now == fields.end() || now + 1 == fields.end() ? *fields.front() : **(now + 1));
}

}  // namespace kx
