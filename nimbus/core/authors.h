#pragma once
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// A user has another "name" or "photo", or the reader has given him another name: his "remark".
using AuthorNews = std::function<void(const Value& userId, std::string_view key, const Value& value)>;
void onAuthorNews(NimbusContext& nimbus, const LifeSign& owner, AuthorNews handler);

// Writes the change into all places of a post or comment that show the user. False: it doesn't show him.
bool changeAuthor(Record written, const Value& userId, std::string_view key, const Value& value);

}  // namespace kx::nimbus
