#pragma once
#include <any>
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

#include "platform/values/Value.h"

namespace kx {

// What the HTTP clients of a phone share: cached replies, the numbers of their exchanges, and what is under way. It is
// never written to a file, as replies hold session keys.
class HttpStore {
 public:
  static constexpr std::size_t MostReplies = 256;

  // The key of a request: its address, its user and its parameters, without those that differ at each visit.
  static std::string keyOf(std::string_view url, std::string_view user, const Value& params);

  Record find(const std::string& key) const;             // a copy of its own; absent when there is none
  void keep(const std::string& key, std::string reply);  // JSON text

  int nextId() { return ++m_lastId; }

  std::any underWay;  // what clients of a service know of requests that outlive their pages

 private:
  struct Kept {
    std::string reply;
    std::uint64_t order = 0;
  };
  std::unordered_map<std::string, Kept> m_replies;
  std::uint64_t m_order = 0;
  int m_lastId = 0;
};

}  // namespace kx
