/*
 * Fills the table through which the feed opens its dialogs, composer, stations and comment bar, so
 * that a caller needs only InPageViews; the entries must keep the order in which the struct
 * declares them.
 */
#include "nimbus/core/InPageViews.h"

#include "nimbus/core/widgets/FeedInputBar.h"
#include "nimbus/pages/attraction/AttractionFeedDialog.h"
#include "nimbus/pages/attraction/PairDialog.h"
#include "nimbus/pages/questions/NimbusAnswerHelpDialogView.h"
#include "nimbus/pages/questions/NimbusAnswerPublishView.h"
#include "nimbus/pages/radio/FeedTopStationView.h"

namespace kx::nimbus {

InPageViews inPageViews() {
  return {.answerComposer = openAnswerComposer,
          .driftDialog = openDriftDialog,
          .worryDialog = openReceivedWorry,
          .pairDialog = openPairDialog,
          .stations = makeStations,
          .commentBar = openCommentBar};
}

}  // namespace kx::nimbus
