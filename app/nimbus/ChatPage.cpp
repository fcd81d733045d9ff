#include "app/nimbus/ChatPage.h"

#include <memory>
#include <utility>

#include "app/nimbus/SessionListPage.h"
#include "foundation/page/PageParams.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/rideKeyboard.h"
#include "nimbus/core/widgets/warnOfLength.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

using namespace nimbus;

constexpr std::string_view Chat = "goto_nimbus_chat";
constexpr double AnswerHeight = 56;
constexpr int LongestMessage = 200;
constexpr double NewsSeconds = 5;  // between two looks at what was answered elsewhere

class ChatRow {
 public:
  ChatRow(HostView& cell, std::function<void()> openPerson) {
    HostLinearLayout& row =
        cell.add<HostLinearLayout>().across().gap(8).width(Dim::match()).padding({Side, 6, Side, 6});
    m_face = row.add<HostImageView>().size(36, 36).corner(18).onTap(std::move(openPerson));
    m_text = addText(row.add<HostLinearLayout>().weight(1), "", 15)
                 .lines(0)
                 .lineSpacing(3)
                 .padding({14, 9, 14, 9})
                 .corner(12);
    m_text->maxWidth(250);
  }
  void show(const Value& line, std::string_view photo) {
    const bool isMine = line["isMine"].flag();
    m_face->image(photo).gone(isMine);
    m_text->text(line["text"].text()).gravity({isMine ? Align::End : Align::Start, Align::Unset});
    m_text->color(isMine ? white() : Ink).background(isMine ? Brand : Panel);
  }

 private:
  Ref<HostImageView> m_face;
  Ref<HostLabel> m_text;
};

// A chat leads to the other's profile, and that to the chat: it goes on there, and isn't met again on the way back.
void leaveEarlier(const PageHost& chat) {
  HostNavigator& navigator = chat.host().navigator;
  const auto isCalled = [](const PageHost& page, std::string_view script) {
    return page.window().scriptUrl().find(script) != std::string::npos;
  };
  const std::string whom = PageParams(chat).text("remoteId");
  bool isLeft = false;  // with a chat go its settings
  for (const auto& page : navigator.pages()) {
    if (page.get() == &chat) continue;
    isLeft = isCalled(*page, Chat) ? PageParams(*page).text("remoteId") == whom
                                   : isLeft && isCalled(*page, "NimbusIMSettingPage");
    if (isLeft) navigator.close(*page, PageAnimation::None);
  }
}

}  // namespace

ChatPage::ChatPage(PageHost& page, const NimbusSettings& settings, std::shared_ptr<PrivateChats> chats)
    : m_nimbus(page, settings),
      m_userId(m_nimbus.params().text("remoteId")),
      m_chats(std::move(chats)),
      m_news(page.loop(), NewsSeconds) {
  build();
  buildFoot();
  listen();
  askWho();
  m_chats->ask(m_life, [this] { showLatest(); });
  page.window().onAppear(m_life, [this] {
    m_isInSight = true;
    m_chats->read(m_userId);
  });
  page.window().onDisappear(m_life, [this] { m_isInSight = false; });
  m_news.start([this] { m_chats->ask(m_life, [] {}); });
}

void ChatPage::build() {
  PageWindow& window = m_nimbus.page().window();
  window.background(Paper).statusBarByLook();
  m_bar = window.add<NavView>(m_nimbus.page()).rightImage("more_gray", [this] {
    const std::string settings =
        m_nimbus.app().gotoVelaString("NimbusIMSettingPage.vela", Value::map({{"userId", m_userId}}));
    m_nimbus.app().openGoto(settings);
  });
  const double top = m_nimbus.host().system.statusBarHeight + NavView::Height;
  m_table = window.add<HostTableView>().left(0).right(0).top(top).bottom(window.homeBarHeight() + AnswerHeight);
  m_table->indicator(false).keepsEnd().rows<ChatRow>(
      m_life, [this] { return m_chats->with(m_userId).size(); },
      [this](ChatRow& row, int at) {
        row.show(m_chats->with(m_userId)[at], pictureOf(m_nimbus, m_profile["photo"].text()));
      },
      [this] { m_nimbus.open().gotoMiniProfile(m_userId, "nimbus_chat"); });
  m_table->scrollToEnd();
  m_silence = addText(window, "打个招呼，聊点什么吧", 13, Quiet).centerX().top(top + 24).gone();
}

void ChatPage::buildFoot() {
  PageWindow& window = m_nimbus.page().window();
  m_foot = window.add<HostView>().left(0).right(0).height(AnswerHeight).background(Paper);
  HostView& box = m_foot->add<HostView>().left(Side).right(Side).height(40).centerY().corner(20).background(Panel);
  m_field = box.add<HostEditText>().fill().padding({16, 0, 16, 0}).font(15).color(Ink).cursorColor(Brand).singleLine();
  m_field->placeholder("说点什么…", Quiet).returnKey(ReturnKey::Send);
  std::string& begun = m_chats->begunFor(m_userId);
  m_field->maxLength(LongestMessage).text(begun).onChange(m_life, [this, &begun](const std::string& text) {
    begun = text;
    warnOfLength(m_nimbus, text, LongestMessage);
  });
  m_field->onReturn(m_life, [this] {
    const std::string text = trimmed(m_field->text());
    m_field->text("");
    if (text.empty()) return;
    m_chats->say(m_userId, text);
    m_table->scrollToEnd(true);
  });
  offerUnsent();
  rideKeyboard(m_nimbus, *m_foot, m_life, {.resting = window.homeBarHeight(), .turned = [this](bool isUp) {
                                             m_nimbus.page().post(m_life, [this, isUp] { makeRoom(isUp); });
                                           }});
}

// The latest words stay in sight above the line that rides on the keyboard.
void ChatPage::makeRoom(bool isWriting) {
  m_table->contentInset({0, 0, 0, m_table->frameInWindow().bottom() - m_foot->frame().y});
  if (isWriting || m_table->isAtEnd()) m_table->scrollToEnd(true);
}

void ChatPage::listen() {
  m_chats->onNews.add(m_life, [this](const std::string& userId) {
    if (userId == m_userId) showLatest();
  });
  auto& events = m_nimbus.host().events;
  events.on("event_clear_msg_success", m_life, [this](const Value&) { showLines(); });
  events.on(Noti::RemarkName, m_life, [this](const Value& message) {
    const Value news = payloadOf(message);
    if (!sameId(news["uid"], m_userId) || !m_profile) return;
    m_bar->titleText(nameOf(m_profile.set("remark", news["data"])));
  });
}

void ChatPage::askWho() {
  if (const Value known = m_chats->profileOf(m_userId)) show(known);
  m_nimbus.api().call(URLType::needed(URLType::UserProfile), {{"userId", m_userId}}, m_life,
                      [this](const ApiReply& reply) {
                        if (reply.ok) show(reply.data["profile"]);
                      });
}

void ChatPage::show(const Value& profile) {
  m_profile = profile.copy();
  m_chats->profileOf(m_userId) = m_profile;
  m_bar->titleText(nameOf(m_profile));
  showLines();
}

void ChatPage::showLines() {
  m_silence->gone(!m_chats->with(m_userId).empty());
  m_table->reload();
}

void ChatPage::offerUnsent() {
  if (m_field->isEmpty()) m_field->text(m_chats->unsentTo(m_userId).take().text);
}

void ChatPage::showLatest() {
  const bool follows = m_table->isAtEnd(40);
  showLines();
  offerUnsent();
  if (follows) m_table->scrollToEnd(true);
  if (m_isInSight) m_chats->read(m_userId);  // also below a card
}

void addPrivateChats(Host& host, const NimbusSettings& settings) {
  const auto kept = std::make_shared<const NimbusSettings>(settings);
  const auto chats = std::make_shared<PrivateChats>(host, settings.service);
  host.navigator.add(Chat, [kept, chats](PageHost& page) {
    leaveEarlier(page);
    return std::make_unique<ChatPage>(page, *kept, chats);
  });
  addSessionList(host, kept, chats);
  host.nimbus.clearChat = [chats, told = host.nimbus.clearChat](std::string_view id) {
    chats->clear(std::string(id));
    if (told) told(id);
  };
}

}  // namespace kx
