/*
 * Keeps the names and photos shown with posts and comments current. onAuthorNews turns three host
 * events into calls of one form: user id, key and value. changeAuthor takes the same three, writes
 * them into a post's record and goes down through its nested comments.
 */
#include "nimbus/core/authors.h"

#include <utility>

#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx::nimbus {

void onAuthorNews(NimbusContext& nimbus, const LifeSign& owner, AuthorNews handler) {
  auto& events = nimbus.host().events;
  events.on(Noti::RemarkName, owner, [handler](const Value& message) {
    const Value news = payloadOf(message);
    if (news.has("data")) handler(news["uid"], "remark", news["data"]);
  });
  events.on(Noti::RefreshProfileName, owner, [&nimbus, handler](const Value& message) {
    handler(nimbus.user().id(), "name", payloadOf(message)["name"]);
  });
  // The two handlers above hold copies, so only this last one may take `handler` by move.
  events.on(Noti::RefreshProfilePhoto, owner, [&nimbus, handler = std::move(handler)](const Value& message) {
    const Value photo = payloadOf(message)["photo"];
    if (isPhoto(photo.text())) handler(nimbus.user().id(), "photo", photo);
  });
}

bool changeAuthor(Record written, const Value& userId, std::string_view key, const Value& value) {
  bool isFound = false;
  for (const std::string_view writer : {"userVo", "user"}) {
    Record person = written.part(writer);
    if (!sameId(person["userId"], userId)) continue;
    person.set(key, value);
    isFound = true;
  }
  for (const std::string_view list : {"commentList", "childs"}) {
    // `|=` doesn't stop at the first hit, so the comments after it are changed too.
    for (const Record& each : written.part(list).parts()) isFound |= changeAuthor(each, userId, key, value);
  }
  const Record picked = written.part("commentItem");
  // The recursive call stands before `isFound`, or an earlier hit would skip the picked comment.
  return (picked && changeAuthor(picked, userId, key, value)) || isFound;
}

}  // namespace kx::nimbus
