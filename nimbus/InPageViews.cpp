#include "nimbus/InPageViews.h"

#include "nimbus/attraction/AttractionFeedDialog.h"
#include "nimbus/attraction/PairDialog.h"
#include "nimbus/questions/NimbusAnswerPublishView.h"
#include "nimbus/widgets/FeedInputBar.h"

namespace kx::nimbus {

InPageViews inPageViews() {
  return {.answerComposer = openAnswerComposer,
          .driftDialog = openDriftDialog,
          .pairDialog = openPairDialog,
          .commentBar = openCommentBar};
}

}  // namespace kx::nimbus
