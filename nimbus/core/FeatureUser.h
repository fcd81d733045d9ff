#pragma once
#include <string>
#include <string_view>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx {
class Host;
}

namespace kx::nimbus {

class NimbusContext;

// Who uses the feature. The app keeps a record of its own; replies bring newer ones.
class FeatureUser {
 public:
  explicit FeatureUser(NimbusContext& nimbus);

  Value info() const;      // as the app knows it: "userId", "nickName", "userAvatar", "isRegistered"
  std::string id() const;  // of the feature
  const Value& current() const { return m_current; }  // as a reply of this page told; absent until then

  bool isRegistered;  // visitors see one page of posts and are asked to join

  // A reply told who this is: the app hears of it too.
  void syncUserInfo(const Value& user);
  static void tellApp(const Host& host, const Value& user);  // also when the page has gone
  static void renamed(const Host& host, const Value& name);  // and all pages
  void changed(std::string_view key, const Value& value);    // of what a reply told

  // Those who broke the rules may read on, but not take part.
  bool getBanInfor() const;
  bool isRefused() const;  // the same, and tells them why nothing happens
  void saveBanInfor(const Value& isBan, const UserId& userId) const;
  void rememberBan(const Value& user) const;  // as a feed reply has it

 private:
  NimbusContext& m_nimbus;
  Record m_current;
};

}  // namespace kx::nimbus
