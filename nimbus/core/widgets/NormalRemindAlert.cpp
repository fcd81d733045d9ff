/*
 * Shows a `RemindAlert` in two ways: as a plain question through `ask`, or as a zooming card on
 * paper colours that also records the confirming tap.
 */
#include "nimbus/core/widgets/NormalRemindAlert.h"

#include <string>
#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/question/QuestionCard.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/FeedNormalAlert.h"
#include "platform/PageHost.h"

namespace kx::nimbus {

HostView& showNormalRemindAlert(const NimbusContext& nimbus, const RemindAlert& alert) {
  StyledText words;
  words.add(alert.title, Ink, 18, Weight::Medium);
  // The message follows the title in the same text after a line break; an empty one adds no blank
  // line.
  if (!alert.message.empty()) words.add('\n' + std::string(alert.message), Soft, 14);
  return ask(nimbus.page(),
             {.message = words,
              .answers = {{std::string(alert.cancel), alert.onCancel, alert.prefersCancel ? Brand : Ink},
                          {std::string(alert.confirm), alert.onConfirm, alert.prefersCancel ? Ink : Brand}},
              .messageEdge = 20,
              .ground = Box,
              .closesOutside = alert.closesOutside,
              .closesByKey = true});
}

ZoomCard& showProfileAlert(NimbusContext& nimbus, RemindAlert alert) {
  // The caller's handler is moved into `agree` before the new one takes its place. It runs first,
  // then the tap is recorded, even if there was no handler. `nimbus` must outlast the card.
  alert.onConfirm = [&nimbus, agree = std::move(alert.onConfirm)] {
    if (agree) agree();
    recordClick(nimbus.host(),
                {.requireId = "12162", .page = "orbelle.failure_alert", .action = "window.meteor_short"});
  };
  return showFeedNormalAlert(nimbus.page(), alert, PaperAlert);
}

}  // namespace kx::nimbus
