#include "nimbus/InPageViews.h"

#include "nimbus/questions/NimbusAnswerPublishView.h"
#include "nimbus/widgets/FeedInputBar.h"

namespace kx::nimbus {

InPageViews inPageViews() {
  return {.answerComposer = openAnswerComposer, .commentBar = openCommentBar};
}

}  // namespace kx::nimbus
