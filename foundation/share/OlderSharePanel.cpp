/*
 * Opens the app's own share panel with the server's texts and connects its answers to the
 * callbacks of this struct. The handlers are bound to the owner and copy the callbacks, so the
 * struct need not outlive show(). Handlers and params are set first, and the panel is shown last.
 */
#include "foundation/share/OlderSharePanel.h"

#include "foundation/page/leadOn.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostShare.h"
#include "platform/services/HostSystem.h"

namespace kx {

void OlderSharePanel::show(PageHost& page, const LifeSign& owner) const {
  struct Kind {
    std::string_view type, idKey;
    Receiver receiver;
  };
  // Static, because the confirm handler reads the table after show() has returned.
  static constexpr Kind Kinds[] = {
      {"kanu_friend", "remoteid", Friend}, {"kanu_group", "remote_gid", Group}, {"kanu_discuss", "did", Discussion}};
  constexpr int TellsOnIos = 1864;  // from this build on

  if (!isOnTop(page)) return;
  HostShare& share = page.host().share;
  const HostSystem& system = page.host().system;
  // On iOS, builds below TellsOnIos get no handler, so shared is not called there; Android gets it
  // at every build.
  if (shared && (system.isAndroid() || system.appVersion >= TellsOnIos)) share.onFeedShared(owner, shared);
  if (fans) share.onFans(owner, fans);
  share.onCancel(owner, [&page, look = toast] { KZToast(page, "分享失败", look); });
  share.onConfirm(owner, [&share, send = sendTo](const Value& receiver) {
    for (const Kind& kind : Kinds) {
      // Each kind keeps its id under its own key: "kanu_group" is sent with the text of
      // "remote_gid". An unlisted type sends nothing and leaves the contacts open.
      if (receiver["sync_type"].text() != kind.type) continue;
      send(receiver[kind.idKey].text(), kind.receiver);
      if (share.closeContacts) share.closeContacts();
    }
  });
  // A missing type is passed on as an empty text.
  const Value type = info["resource_type"];
  const Value resource = Value::map({{"gotov2", info["gotov2"].text()},
                                     {"title", info["titleString"].text()},
                                     {"desc", info["subtitleString"].text()},
                                     {"icon", info["iconString"].text()},
                                     {"resource_type", type ? type : Value("")}});
  share.params = Value::map({{"content", "房间"},
                             {"resource", resource},
                             {"contentString", info["content"]},
                             {"iconString", info["iconString"]},
                             {"titleString", info["titleString"]},
                             {"subtitleString", info["subtitleString"]}});
  if (share.show) share.show();
}

}  // namespace kx
