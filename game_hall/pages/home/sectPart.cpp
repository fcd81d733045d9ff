/*
 * Asks the user two kinds of question on the same two-answer sheet: whether to accept somebody as
 * master or apprentice, and whether to follow a call to a room. The first is read from the page
 * parameters at construction and takes two requests, one before the sheet is shown and one on
 * agreement. The second arrives by event and waits in a queue, which moves on only when showCall
 * reports the sheet before it as over. Both fill a Question and hand show() the action for the
 * agreeing answer.
 */
#include <string>

#include "foundation/events/EventBus.h"
#include "foundation/lists/ShowQueue.h"
#include "foundation/page/AppBridge.h"
#include "foundation/page/PageParams.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/pages/home/popupCard.h"
#include "game_hall/pages/home/popupParts.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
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
// With type 1 the asker wants to be the apprentice, so the question is whether the user will be
// the master. A type other than 1 and 2 gives two empty strings.
Words wordsFor(int type, const std::string& who) {
  if (type == Apprentice) return {who + "想拜你为师，你是否成为" + who + "的师父?", "收" + who + "徒弟"};
  if (type == Master) return {who + "想做你的师父，你是否成为" + who + "的徒弟?", "拜" + who + "为师"};
  return {};
}

// Somebody asks, and there are two answers.
struct Question {
  std::string avatar, name, text, yes, no;
};

class SectPart final : public HomePart {
 public:
  explicit SectPart(HallContext& hall) : m_hall(hall), m_calls([this](const Value& call) { showCall(call); }) {
    hall.events().on<SectCallCame>(m_life, [this](const SectCallCame& came) { dealSectCall(came.call); });
    dealSectOffLineApply();
  }

 private:
  // The other answer just dismisses the sheet, but agreed must dismiss it itself, which lets
  // accept() keep it open until the reply is there.
  PopoverContainerView& show(const Question& question, const std::function<void(PopoverContainerView& sheet)>& agreed) {
    constexpr double Width = 315, Height = 387;
    PopoverContainerView& sheet = openPopup(m_hall, m_hall.page().window(), {.width = Width});
    // No padding at the sides, so that the line and the two answers of 157.5 each fill the whole
    // 315.
    HostLinearLayout& card = sheet.panel().padding({0, 6, 0, 0}).minHeight(Height);
    // Moves a child that openPopup has already put in the panel, as nothing has been added here
    // yet.
    card.children().front()->marginRight(4);
    addPopupFace(card, question.avatar, 150);
    addCardText(card, question.name, 18, Ink).marginTop(16);
    addCardText(card, question.text, 14, PopupQuiet).maxWidth(Width - 50).marginTop(8).marginBottom(26);
    card.add<HostView>().weight(1);
    card.add<HostView>().size(Width, 0.5).background(Ink.withAlpha(0.1));
    HostLinearLayout& row = card.add<HostLinearLayout>().across();
    addCardText(row, question.no, 16, Ink).size(Width / 2, 54).onTap([&sheet] { sheet.dismiss(); });
    addPopupButton(m_hall, row, question.yes, [&sheet, agreed] { agreed(sheet); })
        .font(16)
        .color(PopupBlue)
        .background(clear())
        .size(Width / 2, 54)
        .marginTop(0);
    return sheet;
  }

  // ---- Who wants to be the user's master or apprentice
  void dealSectOffLineApply() {
    const Value ext = m_hall.params().find("ext");
    // ext may come as JSON text or as a ready value; both end up as a Value before the lookup.
    const Value apply = (ext.isText() ? parseJson(ext.text()) : ext)["hallSectData"];
    const std::string from = apply["fromKanuid"].text(), to = apply["toKanuid"].text();
    const int type = int(apply["type"].num());
    // An application meant for another account than the current one is dropped, as is one without
    // both ids or a type.
    if (from.empty() || to.empty() || type == 0 || to != m_hall.app().getCurrentKanuId()) return;
    m_hall.api().call(op::hasSectApprenticeFlag, {{"kanuid", from}, {"remoteid", to}, {"type", type}}, m_life,
                      [this, type](const ApiReply& reply) {
                        // A failed reply or a flag of 0 ends the matter without telling the user.
                        if (!reply.ok || reply.data["flag"].num() == 0) return;
                        m_hall.showWith(reply, m_life,
                                        [this, user = reply.data["user_info"], type] { showApply(user, type); });
                      });
  }

  void showApply(const Value& user, int type) {
    // A maskState of 1 means a man whatever sex says, and a missing sex counts as "M".
    const bool isMan = user["maskState"].num() == 1 || user["sex"].text("M") == "M";
    const Words words = wordsFor(type, isMan ? "他" : "她");
    show({user["avatar"].text(), user["name"].text(), words.question, words.yes, "再想想"},
         [this, other = user["kanuid"], type](PopoverContainerView& sheet) { accept(sheet, other, type); });
  }

  void accept(PopoverContainerView& sheet, const Value& other, int type) {
    // Turns the asker's wish into the user's own role: type 1, an apprentice asking, becomes 2, so
    // the request says Master and the toast reads "收徒成功". Other types are sent unchanged and not
    // logged.
    const int own = type == Apprentice ? Master : type == Master ? Apprentice : type;
    if (own != type) m_hall.appLogClick(type == Apprentice ? "master005" : "master006");
    const std::string_view done = own == Apprentice ? "拜师成功" : "收徒成功";
    // Answers for the case that the page has gone before the reply. It therefore captures the host
    // and a LifeSign instead of this, and keeps quiet while the page is on, where the other
    // handler shows the toast.
    const auto late = [&host = m_hall.host(), page = LifeSign(m_life), done](const ApiReply& reply) {
      if (reply.ok && !page.on()) host.navigator.toast(done);
    };
    m_hall.api().call(op::sectRelationApply, {{"remoteid", other}, {"type", own}}, m_hall.host().life(), late, m_life,
                      [this, done, kept = Ref<PopoverContainerView>(sheet)](const ApiReply& reply) {
                        if (reply.ok) m_hall.toast(done, 2);
                        // A lost reply leaves the sheet open, so the user can agree again; a
                        // refusal closes it without the toast. The Ref is there because the reply
                        // comes after accept() has returned.
                        if (!reply.isLost()) kept->dismiss();
                      });
  }

  // ---- Calls of the user's master, one after another
  void dealSectCall(const Value& call) {
    if (!call.empty()) m_calls.add(call);
  }

  // The queue is released when the sheet has disappeared, not on an answer, so declining frees it
  // too. Without over() the next call would never get its turn.
  void showCall(const Value& call) {
    constexpr double Between = 0.3;
    const auto follow = [this, target = call["gotoUrl"].text()](PopoverContainerView& sheet) {
      sheet.dismiss();
      jumpToRoom(target);
      m_hall.appLogClick("master015");
    };
    show({call["avatar"].text(), call["name"].text(), call["desc"].text(), "前去看看", "暂时不去"}, follow)
        .didDisappear(m_life, [this] { m_hall.page().after(Between, m_life, [this] { m_calls.over(); }); });
  }

  // Who still is in a room leaves it for the other one.
  void jumpToRoom(const std::string& gotoText) const {
    const std::string room = m_hall.app().getBusinessDataFromNative("kxwolf_roomid").value_or("");
    if (gotoText.empty() || room.empty()) return m_hall.open(gotoText);
    m_hall.host().events.post("close_wolfgame_room", eventMessage(Value::map({{"roomId", ""}, {"msg", gotoText}})));
  }

  HallContext& m_hall;
  ShowQueue<Value> m_calls;
  // Last member, so it is destroyed before the queue that its callbacks use.
  Lifetime m_life;
};

}  // namespace

HomePartPtr makeSectPart(HallContext& hall, const HomeLayers&) { return std::make_unique<SectPart>(hall); }

}  // namespace kx::hall
