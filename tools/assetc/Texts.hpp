#pragma once

#include <filesystem>
#include <string>

#include "Table.hpp"

namespace assetc {

// "key<tab>text" lines become the app's translation file. \n in a text is a line break.
std::string makeTranslations(const std::filesystem::path& table);

// "id<tab>name<tab>caption<tab>description<tab>action link" lines become the templates of stream posts.
std::string makeStreams(const std::filesystem::path& table);

// "key<tab>text" lines become the flat JSON object that the static host serves for a slot.
std::string makeSlotTexts(const std::filesystem::path& table, const Values& words);

}  // namespace assetc
