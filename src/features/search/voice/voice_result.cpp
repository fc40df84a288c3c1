/*
 * Turns a spoken result into a product filter, saves its keyword if asked to, and pushes the list
 * of what it finds.
 */
#include "features/search/voice/voice_result.h"

#include "core/support/data.h"
#include "services/search/search_option.h"
#include "shell/screens.h"

std::optional<VLProductFilter> JsonToFilter::getFilterWithJson(const Value &json)
{
    if (!json.isDictionary())
        return {};
    VLProductFilter filter;
    filter.keyWord = json["keyword"].text();
    filter.lowestPrice = unlessEmpty(json["lowest_price"].text());
    filter.highestPrice = unlessEmpty(json["highest_price"].text());
    return filter;
}

VoiceAction searchLoadData(ui::ViewController &screen, SearchHistory history)
{
    const auto showList = [screen = &screen, history](const VoiceResult &result) {
        // Only a null string stops here; an empty one that isn't null goes on.
        if (result.voice_json.isNull())
            return;
        const Value meaning = Value::fromJson(result.voice_json.toUtf8());
        // Anything but a dictionary gives an empty filter, and the spoken words then become its
        // keyword.
        VLProductFilter filter = JsonToFilter::getFilterWithJson(meaning).value_or(VLProductFilter());
        // A meaning that has only a price keeps that price and takes the words as they were said.
        if (!VLFunction::checkStringValid(filter.keyWord))
            filter.keyWord = result.voice_string;
        if (history == SearchHistory::Save)
            SearchOption::SaveSearchOption(filter.keyWord);
        screen->push(screens().searchResults(filter));
    };
    return { &screen, showList };
}
