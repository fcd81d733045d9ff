/*
 * Answers the requests of the pages with live streams: the lists, the streams that replace others
 * in them, following, and a single room. The streams themselves live in Streams; the functions
 * here choose which of them a page gets and in what shape. list() also stores in the kept record
 * whether the page asked for "alone", and listFollowed() reads that later, so its answer depends
 * on the last call of list().
 */
#include "local_service/answers/operations.h"
#include "local_service/core/lists.h"
#include "local_service/feed/Streams.h"
#include "local_service/town/Rooms.h"
#include "platform/values/Json.h"

// The feed of live streams. Pages say by "preSrc" how they look, or whom they are for.
namespace kx::service {
namespace {

enum Style : int { Previews = 3, NewRows = 11, Tiles = 17, Lines = 18 };
using State = Streams::State;

Streams& streams(const Request& request) { return request.rooms.streams(); }

// Those who are live come first, those off air after them.
Record followed(const Request& request, std::string_view shape) {
  return joined(streams(request).followed(shape, State::Live), streams(request).followed(shape, State::OffAir));
}

Value recommendedRooms(const Request& request, std::string_view shape, int style, int page) {
  return Value::map({{"list_style", style}, {"list", streams(request).others(shape, page)}});
}
Value cards(const Request& request) {
  constexpr int ThreeRows = 9;
  return Value::map({{"list", streams(request).others("card", 0, ThreeRows)}});
}

Answer list(const Request& request) {
  const std::string wanted = request.text("preSrc");
  const int page = request.num("index");
  Record kept = request.kept;
  // Set at each call and before any return, since listFollowed() leaves out its lists while the
  // mark is 1. Any other "preSrc" sets it back to 0.
  kept.part("live").set("alone", int(wanted == "alone"));
  if (wanted == "alone") return {};
  if (wanted == "nobody") {
    return {Value::map(
        {{"list_style", Previews}, {"lists", streams(request).previews(int(request.num("is_change") == 1))}})};
  }
  Record data = Value::map({{"page_title", "living"}});
  if (wanted == "grid") return {data.set("containers", streams(request).groups())};
  if (wanted == "quiet") {
    return {
        data.set("lists", streams(request).followed("followedCard", State::OffAir)).set("interest", cards(request))};
  }
  if (wanted == "three") return {data.set("lists", followed(request, "followedCard")).set("interest", cards(request))};
  // Pages count from 0, and the followed streams come with page 0 only; later pages carry an empty
  // list and go on with the recommended ones. For "index" 0 the answer names 1 as "nextIndex", and
  // "nextFlag" tells whether that page exists.
  const bool inLines = wanted == "rows", isMore = streams(request).hasPage(page + 1);
  data.set("list_style", NewRows).set("lists", page == 0 ? followed(request, "followed") : Value::list());
  data.set("interest", recommendedRooms(request, inLines ? "line" : "tile", inLines ? Lines : Tiles, page));
  return {data.set("nextFlag", isMore).set("nextIndex", page + 1)};
}

Answer listFollowed(const Request& request) {
  Record data = Value::map({{"page_title", "follow"}, {"list_style", NewRows}});
  if (request.kept["live"]["alone"].flag()) return {data};
  return {data.set("top_list", streams(request).top("top")).set("lists", followed(request, "followed"))};
}

// Tiles don't say why somebody declines: there nobody does.
Answer follow(const Request& request) {
  // The result is the reason why it was declined. An empty one means success, so the status is its
  // negation and the same value serves as the message.
  const Value declines = streams(request).follow(request.text("remoteid"), request.text("src") != "m26002");
  return {Value::map({{"status", !declines}, {"msg", declines}})};
}

Answer changes(const Request& request) {
  // The field "data" is JSON in a text, and the list sits in an entry of that JSON which is called
  // "data" again.
  return {Value::map({{"lists", streams(request).changes(parseJson(request.text("data"))["data"])}})};
}
Answer replacements(const Request& request) {
  const Value shown = parseJson(request.text("data"))["replaceList"];
  return {Value::map({{"replaceList", streams(request).replacements(shown)}})};
}

Answer room(const Request& request) {
  const Value room = streams(request).room(request.text("kanuid"));
  // An empty room means that the stream is not there any more; the refusal tells the person that
  // it has ended.
  return room ? Answer{room} : refused(404, "直播已结束");
}

constexpr Operation LiveOperations[] = {{"rec/home/living/list", list, Operation::Anywhere},
                                        {"rec/home/living/followList", listFollowed, Operation::Anywhere},
                                        {"rec/home/living/listReplace", replacements, Operation::Anywhere},
                                        {"qp/home/living/getListReplace", changes, Operation::Anywhere},
                                        {"qp/home/living/follow", follow, Operation::Anywhere},
                                        {"qp/home/living/room", room, Operation::Anywhere}};

}  // namespace

std::span<const Operation> liveOperations() { return LiveOperations; }

}  // namespace kx::service
