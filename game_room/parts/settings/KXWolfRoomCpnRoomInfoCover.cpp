/*
 * Lets a room's cover be replaced by a photo from the album. A tap on the picture opens the album;
 * the chosen photo is shown at once and goes to the server in two steps: the file is uploaded for
 * a guid, then the guid is set as the room's cover. Both requests live as long as the room, while
 * what touches the page is bound to the page's own life. The page lends out the room's media when
 * it opens and takes them back when it closes.
 */
#include <utility>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/defs/RoomColors.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/parts/settings/KXWolfCompentCamera.h"
#include "game_room/parts/settings/settingsPages.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

// The note below is placed from this: the picture ends at 12 + 345 = 357, and the text starts at
// 345 + 24 = 369, 12 beneath it.
constexpr double CoverSide = 345;
constexpr std::string_view Review =
    "尊敬的用户，您的房间资料内容须遵守相关法律法规和社区规则，并经过人工审核才能生效，审核结果将会通过缇缇官方号通知。"
    "请严格遵"
    "守相关规定，以免违规。";

// A picked photo is shown and sent at once.
class KXWolfRoomCpnRoomInfoCover final : public SettingsPage {
 public:
  KXWolfRoomCpnRoomInfoCover(const SettingsPlace& place, const std::string& cover)
      : SettingsPage(place, "设置房间封面"), m_camera(place.room) {
    addLeave(Leave::Cancel);
    lendMedia(true);
    m_cover = body().add<HostImageView>().image(cover).size(CoverSide, CoverSide).centerX().top(12).corner(12);
    m_cover->background(LINE_COL).onTap([this] { pick(); });
    HostLabel& badge =
        m_cover->add<HostLabel>().text("更换").font(12, Weight::Medium).color(white()).align(Align::Center);
    badge.size(52, 26).right(10).top(10).corner(13).background(black(0.5));
    body().add<HostImageView>().image("help_gray").size(14, 14).left(15).top(CoverSide + 25);
    body()
        .add<HostLabel>()
        .text(Review)
        .font(11)
        .lineSpacing(3)
        .lines(0)
        .color(CANCEL_COL)
        .left(34)
        .right(15)
        .top(CoverSide + 24);
  }

 private:
  // The album may need the camera and the microphone, which the room holds otherwise.
  void lendMedia(bool lent) const {
    // Called on opening and again on closing, when the room may have given up its media already;
    // then there is nothing to switch.
    if (!room().store().media.hadMediaBusy) return;  // it has been left meanwhile
    const HostSystem& system = room().host().system;
    // Elsewhere than on Android, apps from 1873 on get no call here. The busy status is the
    // reverse of lending: lent media are not busy.
    if (system.isAndroid() || system.appVersion < 1873) room().bridge().setupMediaBusyStatus(!lent);
  }
  void closed() override {
    lendMedia(false);
    // Loading is hidden only if this page's own upload still shows it, so that closing an idle
    // page leaves anybody else's alone.
    if (m_uploads) room().page().hideLoading();
  }

  void pick() {
    m_camera.openAlbum([this](const std::string& file) {
      m_cover->image(file);
      upload(file);
    });
  }

  void upload(const std::string& file) {
    const auto http = room().bridge().kxVelaHttp(room().settings().game);
    if (!http) return room().toast("网络异常，请稍后重试", 1);
    showUpload(true);
    // Guarded by the page's life, since the upload may outlast the page.
    const std::function<void(bool)> ended = life().guard([this](bool sent) {
      showUpload(false);
      if (sent) closeAfterReview();
    });
    http->upload("/v2/wolf/upload/cover", file, "cover", room().life(),
                 [&room = room(), page = LifeSign(life()), ended](const HttpReply& reply) {
                   const Value guid = reply.data["data"]["guid"];
                   if (reply.ok && guid) return uploadRoomCover(room, guid, page, ended);
                   ended(false);
                   const std::string why = reply.error["errmsg"].text(reply.error["em"].text());
                   room.toast(why.empty() ? "网络异常，请稍后重试" : why, 1);
                 });
  }

  // The room gets its new cover, also when the page was closed while the photo was on its way.
  static void uploadRoomCover(RoomContext& room, const Value& guid, const LifeSign& page,
                              std::function<void(bool)> ended) {
    const auto tell = [&room](const ApiReply& reply) {
      if (reply.ok) return tellOfReview(room);
      room.toast("设置房间封面失败", 2);
    };
    // Two listeners with two lives: `tell` informs the user as long as the room lasts, `ended`
    // reaches the page only while that exists.
    room.api().call(op::uploadRoomCover, {{"guid", guid}}, room.life(), tell, page,
                    [ended = std::move(ended)](const ApiReply& reply) { ended(reply.ok); });
  }

  void showUpload(bool runs) {
    m_uploads = runs;
    room().page().hideLoading();
    if (runs) room().page().showLoading();
  }

  Ref<HostImageView> m_cover;
  bool m_uploads = false;
  KXWolfCompentCamera m_camera;
};

}  // namespace

void editRoomCover(const SettingsPlace& place, const std::string& cover) {
  place.container.add<KXWolfRoomCpnRoomInfoCover>(place, cover);
}

}  // namespace kx::room
