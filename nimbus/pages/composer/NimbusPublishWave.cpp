/*
 * Takes a wave from the first letter, or from an earlier draft, to the reply of the service. The
 * content view holds what is being written; a tap on send copies it into m_wave, and from then on
 * the steps hand over to one another: check(), upload() for a file or vote pictures, uploaded()
 * when the app's event comes, predict() for a picture, publish(). What the uploads yield gathers
 * in m_files for the last request. A run that cannot go on ends in stop(), which gives the page
 * back to the user.
 */
#include "nimbus/pages/composer/NimbusPublishWave.h"

#include <utility>

#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NormalRemindAlert.h"
#include "nimbus/core/widgets/warnOfLength.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double BarHeight = 44;
constexpr int Long = 1000, Short = 5;

// The pictures of a vote whose every option has one.
Value votePictures(const Wave& wave) {
  // One option without a picture makes the whole answer empty, so upload() sends a vote of words
  // straight to publish().
  Record paths = Value::list();
  for (const Value& option : wave.vote["voteInfo"].items()) {
    if (option["image"].text().empty()) return {};
    paths.add(option["image"]);
  }
  return paths;
}

}  // namespace

NimbusPublishWave::NimbusPublishWave(PageHost& page, const NimbusSettings& settings) : m_nimbus(page, settings) {
  PageWindow& window = page.window();
  const HostSystem& system = m_nimbus.host().system;
  window.background(Paper).statusBarByLook();
  HostView& body = window.add<HostView>().left(0).right(0).top(system.statusBarHeight + BarHeight).bottom(0);
  // The bar comes before the content because changed() colours m_send, and handleDraft() may
  // already report a change. The draft is read only once m_content is set, since changed() returns
  // early without it.
  buildBar();
  m_content.emplace(m_nimbus, body, [this](auto change) { changed(change); });
  m_content->handleDraft();
  m_content->fillData(m_nimbus.params().text("userAvatar"), m_nimbus.params().text("userName"));

  window.onBackKey(m_life, [this] { leave(); });
  window.onDisappear(m_life, [this] {
    m_content->stopAudio();
    m_content->hideKeyboard();
  });
  page.after(0.5, m_life, [this, &page] {
    if (isUndisturbed(page)) m_content->showKeyboard();
  });
  listen();
}

void NimbusPublishWave::buildBar() {
  PageWindow& window = m_nimbus.page().window();
  HostView& bar = window.add<HostView>().left(0).right(0).top(m_nimbus.host().system.statusBarHeight).height(BarHeight);
  const auto button = [&bar](std::string_view text) -> HostLabel& {
    return addText(bar, text, 16).height(BarHeight).padding({15, 0, 15, 0});
  };
  button("取消").left(0).onTap([this] { leave(); });
  addText(bar, "发电波", 17, Ink, Weight::Semibold).center();
  m_send = button("发送").color(Quiet).right(0).onTap([this] { send(); });
}

// Its colour only hints at what can be sent.
void NimbusPublishWave::changed(NimbusPublishWaveContentView::Change change) {
  using Content = NimbusPublishWaveContentView;
  if (!m_content) return;
  const Wave wave = m_content->wave();
  // After a removal only words keep the colour. Typing also counts a vote, or a file that was
  // there at some time, so clearing the last letter beside a voice leaves the button coloured.
  const bool isReady = !wave.text.empty() || change == Content::Attached ||
                       (change == Content::Typed && (wave.vote || m_content->hasHadFile()));
  m_send->color(isReady ? Brand : Quiet);
  if (change == Content::Typed) warnOfLength(m_nimbus, wave.text, Long, TextIsLong);
}

// ---- Sending

void NimbusPublishWave::send() {
  // The run works on this copy, so writing on during an upload does not alter what is sent.
  // publish() compares the two afterwards.
  m_wave = m_content->wave();
  const int length = characterCount(m_wave.text);
  // A vote or a voice can go without words, a picture cannot.
  if (length == 0 && !m_wave.vote && m_wave.fileType != Wave::Voice) return m_nimbus.toast("内容不能为空");
  m_content->hideKeyboard();
  // Four characters bring up the question, five do not; a voice without words has length 0 and
  // passes as well.
  if (m_nimbus.params().text("source") == "act" && length > 0 && length < Short) {
    return void(showNormalRemindAlert(m_nimbus, {.title = "小于5个字无法获得流星和稿费奖励\n是否发送？",
                                                 .confirm = "发送",
                                                 .onConfirm = m_life.guard([this] { check(); }),
                                                 .onCancel = m_life.guard([this] { m_content->showKeyboard(); })}));
  }
  m_nimbus.page().showLoading();
  check();
}

void NimbusPublishWave::check() {
  // Keeps a second tap from starting another run while this one is under way; stop() enables the
  // button again.
  m_send->enabled(false);
  m_nimbus.api().call(URLType::AttractionPublishCheck, {{"content", m_wave.text}}, m_life,
                      [this](const ApiReply& reply) {
                        if (!reply.ok) return stop(reply.error ? "" : "发送失败");
                        upload();
                      });
}

void NimbusPublishWave::upload() {
  const HostNimbusBridge& app = m_nimbus.host().nimbus;
  const Value pictures = votePictures(m_wave);
  m_files = {};
  if (m_wave.fileType == Wave::None && pictures.empty()) return publish();
  // Set before the app is called, so that an answer counts however early it comes. If the app
  // lacks the function that is needed, the run ends in stop(), which resets it.
  m_isUploading = true;
  if (m_wave.fileType != Wave::None && app.upload) return app.upload(toJson(uploadRecord(m_wave)));
  if (m_wave.fileType == Wave::None && app.uploadImages) return app.uploadImages(pictures);
  stop("发送失败");
}

// The app tells all pages of its uploads; only one that was asked for here counts.
void NimbusPublishWave::listen() {
  for (const auto& [answer, isOfVote] : {std::pair{"nimbus_publish_send", false}, {"nimbus_vote_image_upload", true}}) {
    m_nimbus.host().events.on(answer, m_life, [this, isOfVote](const Value& message) {
      // A picture has a file type, so only nimbus_publish_send counts for it; a vote has none and
      // waits for nimbus_vote_image_upload.
      if (m_isUploading && isOfVote == (m_wave.fileType == Wave::None)) uploaded(payloadOf(message));
    });
  }
}

void NimbusPublishWave::uploaded(const Value& answer) {
  // Cleared first, so a repeated answer cannot publish the same wave twice. Which result must be
  // there depends on the kind: pictures for a vote, a file name for the rest.
  m_isUploading = false;
  m_files.id = answer["fileName"].text();
  m_files.votePictures = answer["resultImages"];
  if (m_wave.fileType == Wave::None ? m_files.votePictures.empty() : m_files.id.empty()) return stop("发送失败");
  if (m_wave.fileType == Wave::Picture) return predict();
  publish();
}

// The app knows how harmless a picture is.
void NimbusPublishWave::predict() {
  const auto& ask = m_nimbus.host().nimbus.spamInfo;
  if (!ask) return publish();
  // Android is asked about the local path, other systems about the name that the upload gave. The
  // wave goes out whatever the prediction says; it is only sent along.
  ask(m_nimbus.host().system.isAndroid() ? m_wave.path : m_files.id, m_life, [this](const Value& prediction) {
    m_files.prediction = prediction.text();
    publish();
  });
}

void NimbusPublishWave::publish() {
  const Value fields = sendFields(m_wave, m_files, m_nimbus.host().system.isAndroid());
  const auto isOut = [](const ApiReply& reply) {
    return reply.ok && (!reply.reply["data"] || reply.reply["data"].isMap());
  };
  // The feed hears of the wave also when the user has gone back to it. The next visit begins with what could not be
  // sent, unless he has given it up.
  const auto tell = [&host = m_nimbus.host(), isOut, draft = draftOf(m_wave),
                     publication = m_publication](const ApiReply& reply) {
    if (const auto& save = host.nimbus.saveDraft; save && !reply.ok && !publication.isGivenUp()) save(draft);
    if (!isOut(reply)) return;
    const Value post = reply.reply["data"];
    announce(host, Noti::FeedPublished, post ? post : Value::map());
    host.navigator.toast("发布成功", 1);
    if (const auto& clear = host.nimbus.clearDraft) clear();
  };
  m_nimbus.api().call(URLType::AttractionPublish, fields, m_nimbus.host().life(),
                      m_publication.unlessGivenUp(m_nimbus, tell), m_life, [this, isOut](const ApiReply& reply) {
                        // The page's own half of the reply. The loading sign goes in any case, but
                        // the page closes only if its content is still what was sent; otherwise
                        // the newer words stay open for another try.
                        stop();
                        if (reply.isLost()) lookForWave(m_nimbus);
                        if (m_content->wave() != m_wave) return;  // he has written on since
                        if (!reply.ok) return failed();
                        m_content->hideKeyboard();
                        if (isOut(reply)) close();
                      });
}

// A tap until then would send the wave again, and leave its draft behind.
void NimbusPublishWave::failed() {
  // stop() has just enabled the button, so it has to be disabled again after it.
  m_send->enabled(false);
  m_nimbus.page().after(m_nimbus.host().system.isAndroid() ? 1 : 0, m_life, [this] { close(); });
}

void NimbusPublishWave::stop(std::string_view why) {
  // Also ends the wait for an upload, so an answer that comes late is ignored. Without a reason
  // nothing is toasted.
  m_isUploading = false;
  m_nimbus.page().hideLoading();
  m_send->enabled(true);
  if (!why.empty()) m_nimbus.toast(why, 1);
}

// ---- Leaving

void NimbusPublishWave::leave() {
  m_content->hideKeyboard();
  if (m_content->wave().isEmpty()) return close();
  showNormalRemindAlert(m_nimbus, {.title = "提示",
                                   .message = "要放弃发送电波？",
                                   .cancel = "继续编辑",
                                   .confirm = "放弃",
                                   .onConfirm = m_life.guard([this] {
                                     // Given up before the draft is cleared: a publish request
                                     // still on its way would otherwise save the draft again when
                                     // it fails.
                                     m_publication.giveUp();
                                     if (const auto& clear = m_nimbus.host().nimbus.clearDraft) clear();
                                     close();
                                   }),
                                   .onCancel = m_life.guard([this] { m_content->showKeyboard(); }),
                                   .prefersCancel = true});
}

void NimbusPublishWave::close() {
  m_content->stopAudio();
  m_nimbus.host().navigator.close(m_nimbus.page(), PageAnimation::BottomToTop);
}

}  // namespace kx::nimbus
