/*
 * Builds a component from the property list of its layout item. Each property finds its value in
 * the data or falls back to a fixed one, and its type decides which view is made. Labels leave
 * their text in show_word_ and the button sets link_url_; buttonPressed() later joins the two. A
 * banner tap goes the same way, after it has put its own link in place.
 */
#include "cms/theme/common_component.h"

#include "core/images/image_view.h"
#include "core/support/data.h"
#include "kit/palette.h"
#include "shell/links/router.h"
#include "ui/views/label.h"

// A list stands for its first element, unless the path gives a number. Null if it leads to no text.
static QString textAt(Value data, const QString &keyPath)
{
    // On a list, "items.name" reads the same as "items.0.name", while "items.2.name" picks the
    // third element.
    for (const QString &key : keyPath.split('.'))
        data = (data.isList() && !VLFunction::isPureInt(key) ? data[0] : data).at(key);
    if (data.isList())
        data = data[0];
    return data.isText() ? data.text() : QString();
}

CommonComponent::CommonComponent(const Value &layoutItem, const Value &cmsData, const ThemePage &page)
    : ThemeComponent(layoutItem, page)
{
    Value button;
    for (const Value &property : layoutItem["loyoutProperties"].elements()) {
        const QString type = property["propertyType"].text();
        const QString name = property["propertyName"].text();
        QString value = type == "templete" ? name : textAt(cmsData, name);
        // Null means that the path led to no text. The property's fixed value then takes over.
        if (value.isNull())
            value = property["propertyNameValue"].text();

        // A button is only noted here, and the last one in the list wins. Unknown types end up as
        // labels.
        if (type == "button")
            button = property;
        else if (type == "image")
            createImage(property, value);
        else if (type == "stars")
            createStars(property, realOf(value));
        else
            addLabel(property, value == "pageTitle" ? page.pageTitle : value);
    }
    if (!button)
        return;
    // Without a link link_url_ stays empty, and a tap is logged but opens nothing.
    if (const QString link = textAt(cmsData, button["linkUrlProperty"].text()); !link.isNull())
        link_url_ = button["linkUrlPrefix"].text() + link;
    // Comes after the loop, so the button is added behind all labels and pictures, wherever it
    // stands in the list.
    addButton(frameOf(button), { this, &CommonComponent::buttonPressed });
}

void CommonComponent::addLabel(const Value &property, QString text)
{
    // Keeps the text as it was before the replacement, so the title in the link can differ from
    // what the label shows.
    show_word_ = text;
    if (const QString unwanted = property["replace"].text(); !unwanted.isEmpty())
        text.replace(unwanted, property["replaceWithString"].text());
    add(createLabel(property, text, { Palette::ink, 14 }));
}

void CommonComponent::createImage(const Value &property, const QString &url)
{
    auto &view = add(make<VLImageView>(frameOf(property)));
    const QString kind = property["imageType"].text();
    const QString name = property["propertyName"].text();
    // The first two kinds name their picture in the property itself. The others use the value that
    // was found in the data.
    if (kind == "localImage")
        view.setImage(name);
    else if (kind == "remoteImage")
        view.setImageURL(name);
    else if (property["imageWithIndicator"].text().toLower() == "no")
        view.setImageURL(url);
    else
        view.setImageURLWithIndicator(url);
}

void CommonComponent::createStars(const Value &property, double score)
{
    add(makeScoreStars(frameOf(property), score));
}

void CommonComponent::addaddComponent8(const Value &items)
{
    const auto singleTap = [this, items](int index) {
        if (!items[index])
            return;
        // Must be set before buttonPressed(), which reads the link from the field.
        link_url_ = pageLinkOf(items[index]);
        buttonPressed();
    };
    addBanner(items, { this, singleTap });
}

void CommonComponent::buttonPressed()
{
    logTap(link_url_);
    if (!link_url_.isEmpty())
        VLUIUtils::showViewControllerByCMSlink(show_word_.isNull() ? link_url_ : link_url_ + "&title=" + show_word_);
}
