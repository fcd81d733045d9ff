/*
 * Plays short films through the media player it wraps and turns each reported end into onFinish or
 * onError. A count of the plays still to end decides when the view may leave its parent.
 */
#include "platform/services/HostVideoEffectPlayer.h"

#include "platform/values/Json.h"

namespace kx {
namespace {

constexpr int PlayFailed = -1;

std::string addressIn(const std::string& source) {
  const Value said = parseJson(source);
  return said.isMap() ? said["url"].text() : source;
}

}  // namespace

HostVideoEffectPlayer::HostVideoEffectPlayer(std::unique_ptr<MediaPlayer> player, bool leavesAtEnd)
    : Chained(std::move(player)), m_leavesAtEnd(leavesAtEnd) {
  touchable(false);
  this->player().onStatus(m_ownLife, [this](MediaPlayer::Status status) {
    if (status == MediaPlayer::Started) onStart.fire();
  });
  this->player().onEnd(m_ownLife, [this](bool ranOut, const std::string& why) { ended(ranOut, why); });
}

void HostVideoEffectPlayer::play(const std::string& source) {
  ++m_plays;
  player().play(addressIn(source));
}

// Whoever hears of the end may play the next film, or drop this view.
void HostVideoEffectPlayer::ended(bool finished, const std::string& why) {
  // Keeps the view alive while the listeners run, as its members are read again after them.
  const Ref<HostView> self(*this);
  --m_plays;
  if (finished) {
    onFinish.fire();
  } else {
    onError.fire(PlayFailed, why);
  }
  // A listener that has just started the next film has raised the count, so the view stays.
  if (m_leavesAtEnd && m_plays == 0) removeFromParent();
}

}  // namespace kx
