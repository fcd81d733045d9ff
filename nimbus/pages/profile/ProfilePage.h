#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/question/Sale.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/widgets/NavView.h"
#include "nimbus/pages/profile/ProfileHeaderParts.h"
#include "nimbus/pages/profile/ProfileList.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostCoordinatorLayout.h"

namespace kx::nimbus {

// What the pages about somebody have in common: a head that scrolls away, tabs of what he has written, and what a
// reader can do for him. The first answer of the lists tells who he is, and whether he is the reader himself.
class ProfilePage : public Page {
 protected:
  struct Options {
    std::vector<std::string> titles;  // of the tabs
    ProfileList::Kind single;         // the one list of the simple look
    bool playsFirst = false;
    bool marksTab = true;  // by a line below it
    double covered = 90;   // so much of a list lies behind the way to a chat, above a home bar
  };
  ProfilePage(PageHost& page, const NimbusSettings& settings);
  void build(const Options& options);  // when the head has been put into its place
  static bool isSimple(const NimbusContext& nimbus);

  // ---- What a page says of itself
  virtual void showHead() = 0;         // with the profile as it is now
  virtual void showOwner(bool own) {}  // a list has told who he is
  virtual void scrolled(double by) {}  // so much of the head is out of sight

  void addRight(std::string_view icon, double right, std::function<void()> action);  // a button of the page's own
  void clickLight();
  void overtake();  // by news that an answer on its way doesn't know: it is asked for anew
  void recordPage(bool isTap, std::string_view requireId, std::string_view action, const Value& args) const;
  std::string userId() const { return m_user["userId"].text(); }  // the reader's

  NimbusContext m_nimbus;
  const std::string m_userId;       // whose page it is
  Record m_profile = Value::map();  // the same one as long as the page lives: open sheets write into it
  Value m_user;
  bool m_picksBackground = false;  // the photo that the app tells of next is for this page
  Ref<HostView> m_back, m_head;    // a ground of the page's own, and the place of its head
  Ref<NavView> m_nav;
  std::vector<std::unique_ptr<ProfileList>> m_lists;

 private:
  void addTabs(const Options& options);
  void addBottom();
  void listen();
  void loaded(const Value& profile, const Value& user);
  void showAccess();
  void offerAvatar();
  void wrapProfileBG(const Value& photo);
  void changProfileBG(const Value& photoId);
  void netUserProfile();
  void shinesAnew();
  void answered();
  void clickChatButton();

  HostCoordinatorLayout* m_layout = nullptr;
  Ref<HostView> m_bottom, m_right;
  std::unique_ptr<GlowStar> m_star;
  double m_covered = 0;
  bool m_isRecorded = false, m_isAsking = false;
  bool m_hasNews = false;  // since it was asked who he is
  Sale m_light{m_nimbus.page()};
  Lifetime m_asking, m_life;  // for the profile alone
};

}  // namespace kx::nimbus
