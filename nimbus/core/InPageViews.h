#pragma once
#include <functional>
#include <string>

#include "nimbus/core/FeedConfig.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::nimbus {

class NimbusContext;

// Views that one page shows of another: above a page, or inside the feed. `addNimbusPages` fills this in. A function
// may be empty: its caller then goes on without the view.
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

  // A user who may suit this one. `small` lies at the top of the page and closes by itself.
  struct Pair {
    Value data;
    bool small = false;
    std::function<void()> closed, accepted;
  };
  std::function<std::function<void()>(NimbusContext& nimbus, Pair pair)> pairDialog;  // gives what closes it

  // The row of radio stations, made in its cell. The result shows a row of the feed.
  std::function<std::function<void(const Value& row)>(HostView& cell, NimbusContext& nimbus)> stations;

  // A line to write below the page. `send` gets the text, once; `left` gets what is in the field when the keyboard goes
  // without that.
  struct Comment {
    std::string placeholder;
    std::string text = {};  // to begin with
    std::function<void(const std::string& text)> send;
    std::function<void(const std::string& text)> left = {};
    std::function<void(bool isUp)> turned = {};  // the keyboard comes or goes
  };
  std::function<void(NimbusContext& nimbus, Comment comment)> commentBar;
};

}  // namespace kx::nimbus
