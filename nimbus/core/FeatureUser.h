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

// The user of the Nimbus pages. The app keeps a record of him; replies bring newer ones.
class FeatureUser {
 public:
  explicit FeatureUser(NimbusContext& nimbus);

  Value info() const;      // as the app knows it: "userId", "nickName", "userAvatar", "isRegistered"
  std::string id() const;  // of the feature
  const Value& current() const { return m_current; }  // from a reply of this page; absent until then

  bool isRegistered;  // visitors see one page of posts and are asked to join

  // Takes the user from a reply, and gives him to the app too.
  void syncUserInfo(const Value& user);
  static void tellApp(const Host& host, const Value& user);  // also when the page has gone
  static void renamed(const Host& host, const Value& name);  // tells the app, and all pages
  void changed(std::string_view key, const Value& value);    // of the record from the reply

  // A user who broke the rules may read on, but not take part.
  bool getBanInfor() const;
  bool isRefused() const;  // whether he is banned; if so, a message tells him why nothing happens
  void saveBanInfor(const Value& isBan, const UserId& userId) const;
  void rememberBan(const Value& user) const;  // as a feed reply has it

 private:
  NimbusContext& m_nimbus;
  Record m_current;
};

}  // namespace kx::nimbus
