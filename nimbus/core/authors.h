#pragma once
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// Somebody who writes has another "name" or "photo", or the reader calls him something else: his "remark".
using AuthorNews = std::function<void(const Value& userId, std::string_view key, const Value& value)>;
void onAuthorNews(NimbusContext& nimbus, const LifeSign& owner, AuthorNews handler);

// Writes it wherever he stands in a post or comment, also below what others wrote. False: he has no part in it.
bool changeAuthor(Record written, const Value& userId, std::string_view key, const Value& value);

}  // namespace kx::nimbus
