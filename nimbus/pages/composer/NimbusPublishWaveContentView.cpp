/*
 * Holds what is being written and shows it. The words live in the input field and the attachment
 * in m_wave; wave() joins the two for the page. A picture, a voice and a vote exclude one another:
 * attach() replaces m_wave as a whole, and show() then derives from it which slots are visible and
 * which buttons are dimmed. Votes arrive by event from their editor, pictures and voices through
 * the pickers of the app. The page hears of typing, of removals and of most attachments through
 * m_changed.
 */
#include "nimbus/pages/composer/NimbusPublishWaveContentView.h"

#include <utility>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/rideKeyboard.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"
#include "platform/views/TextTarget.h"

namespace kx::nimbus {
namespace {

constexpr double MenuHeight = 69;
// The limit given to the field itself. The page's length warning works with its own, lower number,
// 1000.
constexpr int LongestWave = 2000;

}  // namespace

NimbusPublishWaveContentView::NimbusPublishWaveContentView(NimbusContext& nimbus, HostView& body,
                                                           std::function<void(Change)> changed)
    : m_nimbus(nimbus), m_changed(std::move(changed)) {
  HostLinearLayout& rows = body.add<HostLinearLayout>().fill();
  buildBody(rows);
  buildMenu(rows);
  // The slots are built visible; this hides those that an empty wave does not need.
  show();
  HostEventChannel& events = nimbus.host().events;
  PageWindow& window = nimbus.page().window();
  window.onAppear(m_life, [this] { m_isInSight = true; });
  window.onDisappear(m_life, [this] { m_isInSight = false; });
  events.on("event_publish_vote_finish", m_life, [this](const Value& message) {
    if (m_isInSight) attachVote(payloadOf(message));
  });
  events.on("EVENT_NIMBUS_DELETE_VOICE_VIEW", m_life, [this](const Value&) {
    // The event may come while something else is attached, and that must stay.
    if (m_wave.fileType == Wave::Voice) remove();
  });
}

// ---- Its parts

// It ends where the menu begins, which rides on the keyboard.
void NimbusPublishWaveContentView::buildBody(HostView& rows) {
  m_body = rows.add<HostScrollView>().width(Dim::match()).weight(1).indicator(false);
  m_body->onTap([this] { hideKeyboard(); });
  HostLinearLayout& column = m_body->add<HostLinearLayout>().width(Dim::match()).padding({0, 15, 0, 15});
  m_author = std::make_unique<InfoView>(column, m_nimbus, nullptr);
  // Hidden until fillData() brings a name and a picture.
  m_author->contentView->gone();

  const bool isNarrow = m_nimbus.page().window().size().width <= 320;
  m_input =
      column.add<HostEditText>().left(Side).right(Side).marginTop(15).minHeight(isNarrow ? 68 : 50).maxHeight(200);
  m_input->font(16)
      .color(Ink)
      .cursorColor(Brand)
      .maxLength(LongestWave)
      .placeholder("朋友圈不敢说的，对小云穹说...  ", Quiet);
  m_input->onChange(m_life, [this](const std::string&) {
    followCaret();
    m_changed(Typed);
  });

  m_pictureSlot = column.add<HostView>().size(116, 116).marginLeft(Side).marginTop(12);
  m_picture = m_pictureSlot->add<HostImageView>().size(100, 100).corner(4).left(0).bottom(0).background(Panel);
  m_picture->onTap([this] {
    hideKeyboard();
    previewPicture(m_nimbus, m_wave.path, m_picture->frameInWindow());
  });
  addClose(*m_pictureSlot).onTap([this] {
    // Must come before remove(), which empties m_wave and with it the path that the app needs.
    if (const auto& forget = m_nimbus.host().nimbus.deleteImage) forget(Value::map({{"path", m_wave.path}}));
    remove();
  });

  m_voiceSlot = column.add<HostView>().size(231, 66).marginLeft(Side).marginTop(12);
  m_audio = std::make_unique<AudioView>(*m_voiceSlot, m_nimbus, [this] { play(); });
  m_audio->contentView().width(215).left(0).bottom(0);
  addClose(*m_voiceSlot).onTap([this] { remove(); });

  m_vote = column.add<NimbusVoteDetailView>(m_nimbus, [this] { remove(); }).left(Side).right(Side).marginTop(40);
}

void NimbusPublishWaveContentView::followCaret() {
  PageHost& page = m_nimbus.page();
  page.after(0, m_life, [this, &window = page.window()] {  // the lines have their places by then
    // typing() is followed without a check below, so a field that lost the focus in the meantime
    // has to end it here.
    if (!m_input->isFocused()) return;
    // Positive when the caret, with Side as a margin, lies below the visible part. With the
    // caret's bottom at 500 and the body's at 480 it scrolls by 20 plus Side; a caret in sight
    // moves nothing.
    const double hidden = window.typing()->caretInWindow().bottom() + Side - m_body->frameInWindow().bottom();
    if (hidden > 0) m_body->scrollTo(m_body->offset() + hidden);
  });
}

HostView& NimbusPublishWaveContentView::addClose(HostView& slot) {
  // The tap area is 31 wide with its mark in the middle, 15.5 from the top and right of the slot.
  // The slots are 16 wider than what they hold, 116 to 100 and 231 to 215, so the mark sits on the
  // upper right corner of the content.
  HostView& close = slot.add<HostView>().size(31, 31).right(0).top(0);
  HostView& mark = close.add<HostView>().size(18, 18).corner(9).background(black(0.5)).center();
  mark.add<HostImageView>().image("close").size(9, 9).center();
  return close;
}

void NimbusPublishWaveContentView::buildMenu(HostView& rows) {
  HostLinearLayout& menu = rows.add<HostLinearLayout>().width(Dim::match()).background(Paper).swallow();
  menu.add<HostView>().width(Dim::match()).height(0.5).background(Line);
  HostLinearLayout& row = menu.add<HostLinearLayout>().across().width(Dim::match()).height(MenuHeight);
  const auto button = [&row](std::string_view icon, std::function<void()> action) {
    HostView& half = row.add<HostView>().weight(1).height(MenuHeight).onTap(std::move(action));
    half.add<HostImageView>().image(icon).size(28, 28).center();
    return Ref<HostView>(half);
  };
  m_pictureButton = button("nimbus_photo", [this] { pickPicture(); });
  m_voiceButton = button("nimbus_voice", [this] { pickVoice(); });
  // As the menu moves, the body above it gets shorter or taller, so the caret has to be looked for
  // again.
  rideKeyboard(m_nimbus, menu, m_life,
               {.around = &rows,
                .lowered = m_nimbus.host().system.isIos() ? 15. : 0.,
                .rise = 0.15,
                .fall = 0.25,
                .turned = [this](bool) { followCaret(); }});
}

void NimbusPublishWaveContentView::fillData(std::string_view userAvatar, std::string_view userName) {
  m_author->contentView->gone(false);
  m_author->setInfo(Value::map({{"userVo", Value::map({{"photo", userAvatar}, {"name", userName}})}}), "");
  m_author->titleLabel->parent()->top(9);  // there is no time below it
}

void NimbusPublishWaveContentView::handleDraft() {
  const auto& draft = m_nimbus.host().nimbus.draft;
  const Wave kept = draft ? readDraft(draft()) : Wave();
  // A vote is attached after a file and would replace it, since attachVote() clears the attachment
  // first. The words come last, and the final report follows them so that the page reads the
  // complete wave.
  if (kept.fileType != Wave::None) attach(kept.fileType, kept.path, kept.audioName, kept.audioTime);
  if (kept.vote) attachVote(kept.vote);
  m_input->text(kept.text);
  if (!kept.isEmpty()) m_changed(Attached);
}

Wave NimbusPublishWaveContentView::wave() const {
  // m_wave never holds the words itself; attach() could not replace it so freely if it did.
  Wave wave = m_wave;
  wave.text = m_input->text();
  return wave;
}

// ---- One thing can be attached

bool NimbusPublishWaveContentView::refuses(bool isOther, double seconds) {
  // A vote bars both pickers. A picture may be exchanged for another picture, but a voice needs it
  // removed first, and the other way round.
  const bool refused = isOther || m_wave.vote["voteInfo"].size() > 0;
  if (refused) m_nimbus.toast("不可同时添加此类型内容", seconds);
  return refused;
}

void NimbusPublishWaveContentView::pickPicture() {
  const auto& pick = m_nimbus.host().nimbus.pickImage;
  if (refuses(m_wave.fileType == Wave::Voice, 1) || !pick) return;
  hideKeyboard();
  pick(m_life, [this](const Value& picked) {
    if (const std::string path = picked["path"].text(); !path.empty()) attach(Wave::Picture, path);
  });
}

void NimbusPublishWaveContentView::pickVoice() {
  const auto& pick = m_nimbus.host().nimbus.pickVoice;
  if (refuses(m_wave.fileType == Wave::Picture, 2) || !pick) return;
  hideKeyboard();
  pick(m_life, [this](const Value& picked) {
    // An answer with nothing in it changes nothing, while one that has content but no path takes
    // the present attachment away.
    if (picked.empty()) return;
    const std::string path = picked["voicePath"].text();
    if (path.empty()) return attach(Wave::None, "");
    attach(Wave::Voice, path, picked["audioName"].text(), picked["time"].num());
    m_changed(Attached);
  });
}

void NimbusPublishWaveContentView::attach(Wave::FileType kind, const std::string& path, const std::string& name,
                                          double time) {
  // Before m_wave changes, because stopAudio() recognises the playing clip by the path in it.
  // Later it would look for the new one and let the old one play on.
  stopAudio();
  m_hasHadFile = m_hasHadFile || kind != Wave::None;
  m_wave = {.fileType = kind, .path = path, .audioName = name, .audioTime = time};
  show();
}

void NimbusPublishWaveContentView::attachVote(const Value& setup) {
  if (setup["voteInfo"].empty()) {
    // A setup without options takes a vote away, but leaves a picture or a voice alone.
    if (m_wave.vote) remove();
    return;
  }
  attach(Wave::None, "");
  m_wave.vote = setup;
  m_vote->bindData(setup);
  // attach() has already called show(), but at that time there was no vote, so its view would stay
  // hidden.
  show();
  m_changed(Attached);
}

void NimbusPublishWaveContentView::remove() {
  attach(Wave::None, "");
  m_changed(Removed);
}

void NimbusPublishWaveContentView::show() {
  const bool picture = m_wave.fileType == Wave::Picture, voice = m_wave.fileType == Wave::Voice,
             vote = bool(m_wave.vote);
  m_pictureSlot->gone(!picture);
  m_picture->image(picture ? m_wave.path : "");
  m_voiceSlot->gone(!voice);
  if (voice) m_audio->setInfo(clip());
  m_vote->gone(!vote);
  // Dimmed buttons still take taps; refuses() then tells why nothing can be added.
  m_pictureButton->alpha(voice || vote ? 0.3 : 1);
  m_voiceButton->alpha(picture || vote ? 0.3 : 1);
}

// ---- The voice can be heard before it is sent

Value NimbusPublishWaveContentView::clip() const {
  const double seconds = secondsOf(m_wave.audioTime, m_nimbus.host().system.isAndroid());
  // The shape in which the audio card and the player know a clip, with the local path as its guid.
  // play() and stopAudio() compare by it, so both have to build it here.
  return Value::map({{"audioFeedVo", Value::map({{"guid", m_wave.path}, {"duration", seconds}})}});
}

void NimbusPublishWaveContentView::play() {
  const Value voice = clip()["audioFeedVo"];
  // A second tap on a playing clip stops it.
  if (m_nimbus.player().isPlaying(clip())) return stopAudio();
  if (const auto& play = m_nimbus.host().nimbus.playAudio)
    play(Value::map({{"audioUrl", voice["guid"]}, {"duration", voice["duration"]}}));
}

void NimbusPublishWaveContentView::stopAudio() {
  // The player may be busy with a clip from elsewhere, which is left to play.
  if (m_nimbus.player().isPlaying(clip())) m_nimbus.player().quit();
}

}  // namespace kx::nimbus
