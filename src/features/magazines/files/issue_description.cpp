#include "features/magazines/files/issue_description.h"

#include <libxml/parser.h>
#include <libxml/xpath.h>

#include <span>

namespace {

constexpr int LeastChildrenOfPage = 2;
constexpr int FirstItem = 4;

template <auto release, class T>
auto owned(T *pointer)
{
    return std::unique_ptr<T, decltype(release)>(pointer, release);
}

QList<xmlNode *> childrenOf(const xmlNode &node)
{
    QList<xmlNode *> children;
    // What hangs under the reference to an entity are declarations, not its children.
    for (xmlNode *child = node.type == XML_ELEMENT_NODE ? node.children : nullptr; child; child = child->next)
        children += child;
    return children;
}

Value itemFrom(const xmlNode &node)
{
    Value item = Value::dictionary();
    for (xmlNode *const field : childrenOf(node)) {
        xmlChar *const content = xmlNodeGetContent(field);
        if (field->name && content)
            item.set(reinterpret_cast<const char *>(field->name), reinterpret_cast<const char *>(content));
        xmlFree(content);
    }
    return item;
}

}

Value pageTableFrom(const QByteArray &xml)
{
    [[maybe_unused]] static const bool isPrepared = (xmlInitParser(), true); // Once, before two workers meet here.

    // Without XML_PARSE_NOENT and XML_PARSE_DTDLOAD the parser follows no reference to a file or an address.
    constexpr int Options = XML_PARSE_NOBLANKS | XML_PARSE_NONET | XML_PARSE_NOERROR | XML_PARSE_NOWARNING;
    Value pages = Value::list();
    const auto document = owned<xmlFreeDoc>(xmlReadMemory(xml.constData(), int(xml.size()), nullptr, nullptr, Options));
    // Entities of its own would be spelled out in each field that names them: a small text could fill the memory.
    if (!document || (document->intSubset && document->intSubset->entities))
        return pages;
    const auto context = owned<xmlXPathFreeContext>(xmlXPathNewContext(document.get()));
    const auto rows = owned<xmlXPathFreeObject>(xmlXPathEval(BAD_CAST "//row", context.get()));
    if (!rows || !rows->nodesetval)
        return pages;

    for (const xmlNode *const row : std::span(rows->nodesetval->nodeTab, rows->nodesetval->nodeNr)) {
        const QList<xmlNode *> children = childrenOf(*row);
        if (children.size() < LeastChildrenOfPage)
            continue;
        Value items = Value::list();
        for (const xmlNode *const child : children.mid(FirstItem))
            items.append(itemFrom(*child));
        pages.append(Value::dictionary({ { "items", items } }));
    }
    return pages;
}
