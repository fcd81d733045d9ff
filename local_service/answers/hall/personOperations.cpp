/*
 * Fills the stored answers for the person's pages with what is known at the moment: charm, income,
 * strength and the rooms visited.
 */
#include "local_service/answers/hall/boards.h"
#include "local_service/answers/operations.h"
#include "local_service/town/RoomGuide.h"
#include "local_service/town/Rooms.h"

// The person's own page, and those behind it.
namespace kx::service {
namespace {

// A newcomer has no charm yet, and his row says so.
Answer showPerson(const Request& request) {
  // The profile is a part of data, so a charm level set on it goes out with the answer.
  Record data = request.data(), profile = data.part("profile");
  if (!profile.has("charm_level")) profile.set("charm_level", charmOf(request)["charm_level"]);
  return {data};
}

// The source is a template argument, so each instance is a plain function that fits into the table
// below.
template <Value (*Known)(const Request&)>
Answer complete(const Request& request) {
  return {request.data().merge(Known(request))};
}

Answer showSearch(const Request& request) { return {request.data().set("recent", request.rooms.guide().visits())}; }

constexpr Operation PersonOperations[] = {
    {"union/income/index", complete<incomeOf>, Operation::Anywhere},
    {"v2/wolf/center/toSearch", showSearch, Operation::Anywhere},
    {"v2/wolf/user/centerV2", showPerson, Operation::Anywhere},
    {"v2/wolf/user/charm", complete<charmOf>, Operation::Anywhere},
    {"v3/wolf/giftFlush/info", complete<strengthOf>, Operation::Anywhere},
};

}  // namespace

std::span<const Operation> personOperations() { return PersonOperations; }

}  // namespace kx::service
