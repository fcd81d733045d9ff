#pragma once
#include <functional>
#include <string>

#include "nimbus/core/FeedConfig.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::nimbus {

class NimbusContext;

// What pages show of each other: above a page, or inside the feed. `addNimbusPages` fills it in; a place may be empty,
// and whoever asks for it goes on without.
struct InPageViews {
  // The answer to a worry: its post, a text to begin with, the chosen emotion, and where it was asked for.
  struct Answer {
    PostId feedId;
    std::string text;
    int emotion = 0;
    PageFrom from = PageFrom::Default;
  };
  std::function<void(NimbusContext& nimbus, const Answer& answer)> answerComposer;

  // A worry that drifted here, with the way to answer it.
  std::function<void(NimbusContext& nimbus, const Value& drift)> worryDialog;

  // A wave that drifted here, with the post that it carries.
  std::function<void(NimbusContext& nimbus, const Value& drift, PageFrom from)> driftDialog;

  // Somebody who suits the user. `small` lies at the top of the page and goes by itself.
  struct Pair {
    Value data;
    bool small = false;
    std::function<void()> closed, accepted;
  };
  std::function<std::function<void()>(NimbusContext& nimbus, Pair pair)> pairDialog;  // gives what dismisses it

  // The row of radio stations, made in its cell. What it gives shows a row of the feed.
  std::function<std::function<void(const Value& row)>(HostView& cell, NimbusContext& nimbus)> stations;

  // A line to write below the page. `send` hears what was written, once.
  struct Comment {
    std::string placeholder;
    std::function<void(const std::string& text)> send;
    std::function<void(bool isUp)> turned = {};  // it comes or goes
  };
  std::function<void(NimbusContext& nimbus, Comment comment)> commentBar;
};

}  // namespace kx::nimbus
