/*
 * Fills a sheet in which the user chooses a cover and a name, and makes the room in two calls: the
 * first asks whether he may, the second sends his choices. A picture from the album is uploaded as
 * soon as it is picked, and no room is made while that upload runs or after it has failed.
 * `m_pick`, `m_upload` and `m_making` each stand for one kind of pending work; restarting one
 * drops the answer that is still awaited under it.
 */
#include "foundation/new_room/KXWolfGameCreateRoomView.h"

#include <algorithm>
#include <utility>

#include "foundation/api/ServiceClient.h"
#include "foundation/color/palette.h"
#include "foundation/page/leadOn.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/widgets/safeClick.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostCamera.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostHttpClient.h"
#include "platform/values/Text.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

// The lowest 118 of the 376 may disappear behind the keyboard. The name field ends at 234 and the
// line under it at about 240, so both stay above the limit of 258. Whoever moves the field must
// keep these numbers in step.
constexpr double Height = 376, BelowName = 118;
constexpr int LongestName = 9;

}  // namespace

// The offered picture counts as the cover until an upload replaces it, so a room can be made
// without picking one.
KXWolfGameCreateRoomView::KXWolfGameCreateRoomView(PopoverContainerView& sheet, NewRoomServices services,
                                                   const NewRoom& room)
    : m_services(std::move(services)), m_sheet(sheet), m_room(room), m_cover(room.head) {
  build(sheet.panel().corner(10, Corners::Top));
  // A tap beside the sheet closes the keyboard first. The sheet makes way for it, as far as its name field needs.
  PageWindow& window = m_services.page.window();
  sheet.hookDismissOnTouchOutside([this, &window] {
    if (m_name->isFocused()) return window.dropFocus();
    // Whoever closes the sheet gives up waiting: an answer that comes later must not lead him into
    // a room.
    m_making.restart();
    m_sheet.dismiss();
  });
  window.onKeyboard(m_life, sheet, [this](PageWindow::Keyboard now) { rise(now.height - BelowName); });
}

// Defined here because the header only declares `HostHttpClient`, and the `unique_ptr` needs the
// whole type to delete it.
KXWolfGameCreateRoomView::~KXWolfGameCreateRoomView() = default;

void KXWolfGameCreateRoomView::rise(double to) {
  // A keyboard of 300 gives 300 - 118 = 182 to rise. A height of 0 gives -118, which becomes 0 and
  // brings the panel back to its place. `m_risen` keeps the last goal, from which the next
  // movement starts.
  const double from = std::exchange(m_risen, std::max(0., to));
  m_services.page.animate(m_sheet.panel()).y(-from, -m_risen).seconds(0.25).curve(Curve::Decel).start();
}

void KXWolfGameCreateRoomView::build(HostView& panel) {
  HostView& sheet =
      panel.add<HostView>().width(Dim::match()).height(Height).onTap([this] { m_services.page.window().dropFocus(); });
  sheet.add<HostLabel>().text("房间封面").font(15, Weight::Bold).color(Ink).left(20).top(20);
  HostView& cover = sheet.add<HostView>().size(100, 100).corner(4).clip().left(20).top(50);
  cover.onTap([this, &cover] {
    safeClick(m_services.page, cover);
    pickCover();
  });
  m_picture = cover.add<HostImageView>().image(m_room.head).fill().background(Color{243, 243, 243});
  cover.add<HostLabel>()
      .text("编辑")
      .font(11)
      .color(white())
      .align(Align::Center)
      .width(Dim::match())
      .height(22)
      .bottom(0)
      .background(black(0.4));
  sheet.add<HostLabel>().text("房间名称").font(15, Weight::Bold).color(Ink).left(20).top(172);
  m_name = sheet.add<HostEditText>().singleLine().font(19).color(Ink).placeholder("输入房间名称", Color{200, 200, 200});
  m_name->maxLength(std::max(LongestName, characterCount(m_room.title)));  // the offered name may be longer
  m_name->text(m_room.title).returnKey(ReturnKey::Done).left(20).right(20).top(204).height(30);
  sheet.add<HostView>().height(0.5).left(20).right(20).top(240).background(Hairline);
  HostLabel& create =
      sheet.add<HostLabel>().text("创建").font(15, Weight::Bold).color(white()).align(Align::Center).background(Blue);
  create.height(54.5).corner(27.25).left(20).right(20).bottom(34).onTap([this] { getCertificationStatus(); });
}

// ---- Cover

void KXWolfGameCreateRoomView::pickCover() {
  // Only the latest opening of the album may hand over a file.
  m_pick.restart();
  const auto& open = m_services.page.host().camera.openAlbum;
  if (open) open(m_pick, [this](const std::string& file) { upload(file); });
}

void KXWolfGameCreateRoomView::upload(const std::string& file) {
  m_picture->image(file);
  // The answer to an earlier upload is dropped here. Otherwise a slow first upload could set
  // `m_cover` to a picture that is no longer shown.
  m_upload.restart();
  if (!m_services.page.host().makeHttp) return;
  if (!m_uploads) m_uploads = m_services.page.host().makeHttp();
  m_uploads->setBaseUrl(m_services.uploads);
  m_isUploading = true;
  m_uploads->upload("/v2/wolf/upload/cover", file, "cover", m_upload, [this](const HttpReply& reply) {
    m_isUploading = false;
    // A failure lasts until a later upload succeeds. Until then `realCreate` refuses, because the
    // cover that would be sent is not the one on screen.
    m_coverFailed = !reply.ok;
    if (const Value cover = reply.data["data"]["max_jpg"]) m_cover = cover.text();
  });
}

// ---- The road to the room

void KXWolfGameCreateRoomView::getCertificationStatus() {
  // He may write on while the server thinks.
  m_services.api.call(m_services.before, {}, m_making, [this, name = m_name->text()](const ApiReply& reply) {
    const Value first = reply.reply["data"];  // a text leads to what the user must do before
    const bool leads = reply.ok && first.isText() && !first.text().empty();
    // Only a good reply with some text turns the user away. Any other answer, a failed call too,
    // goes on to `realCreate`, where the server decides again.
    if (leads) return m_services.open(first.text());
    realCreate(name);
  });
}

void KXWolfGameCreateRoomView::realCreate(const std::string& name) {
  // Looked at when the first call has been answered, not at the tap, so an upload that ended in
  // the meantime is no obstacle. The cover is read just as late, while the name is the one from
  // the tap.
  if (m_isUploading) return m_services.page.toast("上传封面中，请稍后再试", 2);
  if (m_coverFailed) return m_services.page.toast("上传封面出错，请重新上传", 2);
  if (m_cover.empty() || name.empty()) return m_services.page.toast("请填写房间名字");
  PageHost& page = m_services.page;
  // `told` may run when this page has gone, so it can reach the page only through this guard.
  const std::function<void(const std::string&)> say =
      page.life().guard([&page](const std::string& words) { page.toast(words); });
  // Holds the host and the guarded toast, but not `this`, because it is bound to the host's life.
  // Other pages thus hear of the new room even when the sheet was closed before the answer came.
  const auto told = [&host = page.host(), say](const ApiReply& reply) {
    if (!reply.message.empty()) say(reply.message);
    if (reply.ok) host.events.post(NewRoomMade, eventMessage(Value::map({{"gotoStr", reply.data["gotoStr"].text()}})));
  };
  m_services.api.call(m_services.create,
                      {{"name", name},
                       {"cover", m_cover},
                       {"source", m_room.source},
                       {"mode", m_room.mode},
                       {"subMode", m_room.subMode}},
                      page.host().life(), told, m_making, [this](const ApiReply& reply) {
                        const std::string room = reply.data["gotoStr"].text();
                        // A good reply without a place to go counts as refused too, as there is no
                        // room to open.
                        if (!reply.ok || room.empty()) return refused(reply.code);
                        m_making.restart();  // a second tap would make another room
                        m_sheet.dismiss();
                        m_services.open(room);
                      });
}

void KXWolfGameCreateRoomView::refused(int code) {
  constexpr int NeedsPhone = 477;
  // With other codes the sheet stays open with all that was entered, and the user can try again.
  if (code != NeedsPhone) return;
  m_services.open("[|url|" + m_services.phonePage + ']');
  m_sheet.dismiss();
}

void openNewRoomSheet(NewRoomServices services, const NewRoom& room) {
  PageHost& page = services.page;
  // All that it opens waits for an answer.
  services.open = [&page, open = std::move(services.open)](const std::string& gotoText) {
    // An answer may come when another page already lies above this one; it must not pull the user
    // away from there.
    if (isOnTop(page)) open(gotoText);
  };
  PopoverContainerView& sheet = openSheet(page).ground(black(0.4));
  // What fills a sheet lives as long as it.
  const auto content = std::make_shared<KXWolfGameCreateRoomView>(sheet, std::move(services), room);
  // The callback has nothing to do. Its capture is what still owns the content when this function
  // returns.
  sheet.didDisappear(page.life(), [content] {});
}

}  // namespace kx
