#include <string>

#include "foundation/page/AppBridge.h"
#include "foundation/page/PageParams.h"
#include "foundation/toast/KZToast.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/pages/home/PopupRows.h"
#include "game_hall/pages/home/popupCard.h"
#include "game_hall/pages/home/popupParts.h"
#include "platform/PageHost.h"
#include "platform/values/Json.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

// What the one who asks wants to be. The answer names it from the user's own side, where the two are the other way
// round.
enum Relation : int { Apprentice = 1, Master = 2 };

struct Words {
  std::string question, yes;
};
Words wordsFor(int type, const std::string& who) {
  if (type == Apprentice) return {who + "想拜你为师，你是否成为" + who + "的师父?", "收" + who + "徒弟"};
  if (type == Master) return {who + "想做你的师父，你是否成为" + who + "的徒弟?", "拜" + who + "为师"};
  return {};
}

class SectPart final : public HomePart {
 public:
  explicit SectPart(HallContext& hall) : m_hall(hall) { dealSectOffLineApply(); }

 private:
  void dealSectOffLineApply() {
    const Value ext = m_hall.params().find("ext");
    const Value apply = (ext.isText() ? parseJson(ext.text()) : ext)["hallSectData"];
    const std::string from = apply["fromKanuid"].text(), to = apply["toKanuid"].text();
    const int type = int(apply["type"].num());
    if (from.empty() || to.empty() || type == 0 || to != m_hall.app().getCurrentKanuId()) return;
    m_hall.api().call(op::hasSectApprenticeFlag, {{"kanuid", from}, {"remoteid", to}, {"type", type}}, m_life,
                      [this, type](const ApiReply& reply) {
                        if (reply.ok && reply.data["flag"].num() != 0) show(reply.data["user_info"], type);
                      });
  }

  void show(const Value& user, int type) {
    constexpr double Width = 315;
    const bool isMan = user["maskState"].num() == 1 || user["sex"].text("M") == "M";
    const Words words = wordsFor(type, isMan ? "他" : "她");
    PopoverContainerView& sheet = openPopup(m_hall, m_hall.page().window(), {.width = Width});
    HostLinearLayout& card = sheet.panel().padding({0, 6, 0, 0});
    card.children().front()->marginRight(8);
    addPopupFace(card, user["avatar"].text(), 150);
    addCardText(card, user["name"].text(), 18, PopupInk).marginTop(16);
    addCardText(card, words.question, 14, PopupQuiet).maxWidth(Width - 50).marginTop(8).marginBottom(26);
    card.add<HostView>().size(Width, 0.5).background(PopupInk.withAlpha(0.1));
    HostLinearLayout& row = card.add<HostLinearLayout>().across();
    addCardText(row, "再想想", 16, PopupInk).size(Width / 2, 54).onTap([&sheet] { sheet.dismiss(); });
    addPopupButton(m_hall, row, words.yes, [this, &sheet, other = user["kanuid"], type] { accept(sheet, other, type); })
        .font(16)
        .color(PopupBlue)
        .background(clear())
        .size(Width / 2, 54)
        .marginTop(0);
  }

  void accept(PopoverContainerView& sheet, const Value& other, int type) {
    const int own = type == Apprentice ? Master : type == Master ? Apprentice : type;
    if (own != type) m_hall.appLogClick(type == Apprentice ? "master005" : "master006");
    m_hall.api().call(op::sectRelationApply, {{"remoteid", other}, {"type", own}}, m_life,
                      [this, own, kept = Ref<PopoverContainerView>(sheet)](const ApiReply& reply) {
                        if (reply.ok)
                          KZToast(m_hall.page(), own == Apprentice ? "拜师成功" : "收徒成功", {.seconds = 2});
                        kept->dismiss();
                      });
  }

  HallContext& m_hall;
  Lifetime m_life;
};

}  // namespace

HomePartPtr makeSectPart(HallContext& hall, const HomeLayers&) { return std::make_unique<SectPart>(hall); }

}  // namespace kx::hall
