#include "nimbus/core/widgets/FeedNormalAlert.h"

#include <string>

#include "foundation/question/QuestionCard.h"

namespace kx::nimbus {

void showFeedNormalAlert(PageHost& page, const RemindAlert& alert) {
  StyledText words;
  words.add(alert.title, white(), 18);
  if (!alert.message.empty()) words.add('\n' + std::string(alert.message), white(0.5), 14);
  ask(page, {.message = words,
             .answers = {{std::string(alert.cancel), alert.onCancel, white()},
                         {std::string(alert.confirm), alert.onConfirm, Color{255, 212, 169}}},
             .messageEdge = 20,
             .ground = Color{34, 34, 34},
             .closesOutside = alert.closesOutside});
}

}  // namespace kx::nimbus
