/*
 * Answers a posted comment with the finished comment as lists show it, put together from the
 * request and the person's own record; nothing is stored here.
 */
#include "local_service/operations/Operation.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

// What people write in the feature.
namespace kx::service {
namespace {

Answer addComment(const Request& request) {
  const Value& person = request.person;
  const Value user = Value::map({{"userId", person["kanuid"]}, {"name", person["name"]}, {"photo", person["avatar"]}});
  // The id is hashed from the request's "commentid" and the raw content, so the same words sent
  // under the same comment get the same id again.
  return {Value::map({{"commentid", "own" + md5Hex(request.text("commentid") + request.text("content"))},
                      {"feedid", request.fields["feedid"]},
                      {"type", request.text("commentid").empty() ? 1 : 2},
                      {"isCommentOwner", 1},
                      {"user", user},
                      {"content", parseJson(request.text("content"))[0]["text"]},
                      {"createTimeFormat", "刚刚"}})};
}

constexpr Operation Operations[] = {{"v4/nimbus/comment/add", addComment, Operation::Anywhere}};

}  // namespace

std::span<const Operation> nimbusOperations() { return Operations; }

}  // namespace kx::service
