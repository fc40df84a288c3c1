#pragma once

#include "services/search/product_filter.h"
#include "ui/screens/view_controller.h"

struct VoiceResult {
    QString voice_json; // What was meant: see JsonToFilter.
    QString voice_string; // What was said.
};
using VoiceAction = Action<const VoiceResult &>;

namespace JsonToFilter {

// From "keyword", "lowest_price" and "highest_price". None unless it is a dictionary.
std::optional<VLProductFilter> getFilterWithJson(const Value &json);

}

enum class SearchHistory { Save, Leave };

// What each screen with a microphone does with a result: it pushes the list of what that finds.
VoiceAction searchLoadData(ui::ViewController &screen, SearchHistory history);
