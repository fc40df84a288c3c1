#include "services/content/cms_components.h"

#include "services/product/product_info.h"

static Value valueOf(const Value &component)
{
    return component["content"]["value"];
}

template <class Record>
static Shared<Compo> assembleList(const Value &component)
{
    const auto record = recordFrom<Record>(component);
    const auto fill = [&]<class Item>(Records<Item> &values) { values = recordsFrom<Item>(valueOf(component)); };
    fill(record.edit().values);
    return record;
}

template <class Record, class Item>
static Shared<Compo> assembleFirstOnly(const Value &component)
{
    const auto record = recordFrom<Record>(component);
    if (const Value items = valueOf(component); items.isList()) {
        const auto first = recordFrom<Item>(items[0]);
        record.edit().values = { first ? first : Shared<Item>::create() };
    }
    return record;
}

// Their "conf" stands beside "content", not in it.
template <class Record, auto assembleProduct>
static Shared<Compo> assembleProducts(const Value &component)
{
    const auto record = recordFrom<Record>(component);
    record.edit().values = recordsFrom(valueOf(component), assembleProduct);
    Utilities::setValueForModel(record.edit(), component["conf"]);
    return record;
}

static Shared<Compo> assembleLoading(const Value &component)
{
    const auto record = recordFrom<LoadingCompo>(component);
    Utilities::setValueForModel(record.edit(), component["content"]["conf"]);
    for (const Value &item : valueOf(component).elements()) {
        if (const QString picture = item["img_url"].text(); !picture.isNull())
            record.edit().imgs.append(picture);
    }
    return record;
}

static Shared<Compo> assembleHtml(const Value &component)
{
    const auto record = recordFrom<HtmlCompo>(component);
    record.edit().html = Utilities::checkString(valueOf(component), "html");
    return record;
}

static Shared<Compo> assembleOutlets(const Value &component)
{
    const auto record = recordFrom<Outlets>(component);
    for (const Value &item : valueOf(component).elements())
        Utilities::setValueForModel(record.edit(), item);
    return record;
}

static Shared<Compo> assembleMenu(const Value &component)
{
    const auto record = recordFrom<Component63Info>(component);
    record.edit().component63ItemsArray = recordsFrom<Component63Item>(valueOf(component));
    return record;
}

static Shared<Compo> assembleArticle(const Value &component)
{
    const auto record = recordFrom<Component65info>(component);
    if (const auto item = recordFrom<Component65Item>(valueOf(component)))
        record.edit().values = { item };
    return record;
}

static Shared<Compo> assembleTimedSale(const Value &component, const QString &currentPage)
{
    const auto record = recordFrom<Component87Info>(component);
    if (!currentPage.isNull())
        record.edit().current_page = currentPage;
    record.edit().sectionArray = recordsFrom<NewKillElement>(valueOf(component));
    return record;
}

static Shared<Compo> assembleHotWords(const Value &component)
{
    const auto record = Shared<Component91Info>::create();
    record.edit().keyArray = recordsFrom<CMSHotKey>(valueOf(component));
    return record;
}

static Shared<Section93> sectionFrom(const Value &item)
{
    const auto section = recordFrom<Section93>(item);
    section.edit().product_list = recordsFrom<FulisheProduct>(item["product_list"]);
    return section;
}

static Shared<Compo> assembleClubSections(const Value &component)
{
    Component93Info record;
    record.page_id = component["page_id"].text();
    record.pageName = component["page_name"].text();
    record.pageCount = component["page_count"].text();
    record.pageSize = component["content"]["conf"]["page_size"].text();
    record.sections = recordsFrom(valueOf(component), sectionFrom);
    return Shared<Component93Info>::create(record);
}

static Shared<Compo> assembleGreeting(const Value &component)
{
    const auto record = recordFrom<Component104Info>(component);
    record.edit().promo_word = valueOf(component)["promo_word"].text();
    return record;
}

// Screens read such a component from the reply itself: the record only tells them that it is there.
static Shared<Compo> markOfKind(qint64 kind)
{
    const auto record = Shared<Compo>::create();
    record.edit().component_id = QString::number(kind);
    return record;
}

Shared<Compo> componentFrom(const Value &component, const QString &pageNumber)
{
    // clang-format off
    switch (const qint64 kind = integerOf(Utilities::checkString(component, "component_id"))) {
    case 4: case 18: return assembleHtml(component);
    case 6: case 19: return assembleLoading(component);
    case 8: case 20: case 112: case 130: return assembleList<FlowCompo>(component);
    case 10: case 21: return assembleList<BtnCompo>(component);
    case 12: case 22: return assembleProducts<ProductListCompo, productFrom>(component);
    case 14: case 23: return assembleProducts<PromListCompo, assembleProductInfoNew>(component);
    case 16: case 24: return assembleList<StringCompo>(component);
    case 46: return assembleList<Component46Info>(component);
    case 48: return assembleFirstOnly<Component48info, Component48Item>(component);
    case 50: return assembleFirstOnly<Component50info, Component50Item>(component);
    case 63: return assembleMenu(component);
    case 65: return assembleArticle(component);
    case 87: case 116: case 118: return assembleTimedSale(component, pageNumber);
    case 89: return assembleList<BtnCompo2>(component);
    case 91: return assembleHotWords(component);
    case 93: return assembleClubSections(component);
    case 97: return assembleTimedSale(component, component["page_id"].text());
    case 104: return assembleGreeting(component);
    case 106: case 108: return assembleList<SuperItem>(component);
    case 110: return assembleList<FulisheProductList>(component);
    case 114: return assembleList<StringCompo2>(component);
    case 142: return assembleOutlets(component);
    case 198: return markOfKind(kind);
    default: return {};
    }
    // clang-format on
}
