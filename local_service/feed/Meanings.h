#pragma once
#include <string>
#include <string_view>

namespace kx::service {

// What somebody wants who says this: "thanks", "goodNight", "wish" for a song ... Only plain words mean something of
// their own. Any other question is "yours" when it is about whoever is asked, else "asked"; all else is "told", or a
// "story" when he tells something at some length.
// What he said `before` tells what 你呢 asks for, "city", "age" ..., and that 怎么样 is about his song.
std::string_view meaningOf(std::string_view said, std::string_view before = "");
// What he remarks who only tells something, where it is plain and common: "cold", "home" ... He may tell of "yourWork",
// which is no praise yet, or of his "day". Else it is "told". Any other meaning stays.
std::string_view remarkIn(std::string_view said, std::string_view meaning = "told");
bool isQuestion(std::string_view meaning);  // or a request
bool asks(std::string_view said);           // nothing but a question counts

// 南乔，你是不是刚下班 asks 南乔 what 你是不是刚下班 does, 南乔好 greets, 南乔是谁 asks what 你是谁 does, and
// 南乔，给大家讲一个 calls him, while 给大家讲一个 offers it. 南乔去洗澡了 tells of him. Who is called may stand behind
// an @ or not.
std::string withoutCall(std::string said, const std::string& name);

// What a post is about that everybody reads: "despairs", "sad", "asked", "glad", "birthday", "wished" or "night"; empty
// when it is none of these.
std::string_view moodOf(std::string_view written);

// Said to others, who answer to it as "hurts". 摇滚 and 滚烫的火锅 are nothing bad.
bool hurts(std::string_view said);

// What somebody writes to one who isn't there, to have it read out: 妈，我很好, also behind 念一封我写的：. Empty when
// it is no letter.
std::string letterIn(std::string_view said);

// The song that somebody wishes for; empty when he doesn't say which.
std::string songIn(std::string_view said);

// Of somebody who was asked for a song. 我想想 and 外面下雪了 are remarks, 七里香 is its name.
bool isTitle(std::string_view said);

}  // namespace kx::service
