/*
 * Turns the components of a composed page, as the server describes them, into typed records.
 * componentFrom() reads the kind from component_id and picks an assemble function, which as a rule
 * fills the record's own fields from the component and its items from the value under content.
 * Results come back as Shared<Compo> whatever their real type, so a user has to go by the kind to
 * know which record it holds.
 */
#include "services/content/cms_components.h"

#include "core/support/data.h"
#include "services/product/product_info.h"

static Value valueOf(const Value &component)
{
    return component["content"]["value"];
}

template <class Record>
static Shared<Compo> assembleList(const Value &component)
{
    const auto record = recordFrom<Record>(component);
    // The item type is deduced from the record's `values`, so a caller names just the record.
    const auto fill = [&]<class Item>(Records<Item> &values) { values = recordsFrom<Item>(valueOf(component)); };
    fill(record.edit().values);
    return record;
}

template <class Record, class Item>
static Shared<Compo> assembleFirstOnly(const Value &component)
{
    const auto record = recordFrom<Record>(component);
    // Without a list, `values` stays as it was. With one, it holds exactly one item, an empty one
    // if the first entry gives no record. Further entries are dropped.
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
        // An item without img_url is passed over, so imgs can be shorter than the list and its
        // indexes needn't match the items'.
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
    // The items are read into the same record in turn, so the list ends as one set of fields, not
    // as one entry per item.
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
    // The value is read as a single object here, not as a list. If it gives no record, `values` is
    // left alone.
    if (const auto item = recordFrom<Component65Item>(valueOf(component)))
        record.edit().values = { item };
    return record;
}

static Shared<Compo> assembleTimedSale(const Value &component, const QString &currentPage)
{
    const auto record = recordFrom<Component87Info>(component);
    // A given page replaces what the component itself may have said; a null one leaves that in
    // place.
    if (!currentPage.isNull())
        record.edit().current_page = currentPage;
    record.edit().sectionArray = recordsFrom<NewKillElement>(valueOf(component));
    return record;
}

static Shared<Compo> assembleHotWords(const Value &component)
{
    // Starts from an empty record, so only the words are taken over and not the component's own
    // fields.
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
    // Filled by hand, since members and keys differ, as pageName and page_name do, and page_size
    // lies deeper, in the conf under content.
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
static Shared<Compo> markOfKind(CmsKind kind)
{
    const auto record = Shared<Compo>::create();
    // The number goes back as text into component_id, the field that kindOf() reads in a reply.
    record.edit().component_id = QString::number(qint64(kind));
    return record;
}

CmsKind kindOf(const Value &component)
{
    return CmsKind(component["component_id"].integer());
}

CmsKind firstKindIn(const Value &pageData)
{
    // Only the first component_id found counts, so this says nothing about the other components of
    // the page.
    return CmsKind(VLFunction::findValuesForKey("component_id", pageData).value(0).integer());
}

// Gives a null record for a kind that isn't listed, so callers must test the result. pageNumber
// reaches only some of the timed sales and is ignored otherwise.
Shared<Compo> componentFrom(const Value &component, const QString &pageNumber)
{
    using enum CmsKind;
    // clang-format off
    switch (const CmsKind kind = kindOf(component)) {
    case Html: case Html18: return assembleHtml(component);
    case Splash: case Splash19: return assembleLoading(component);
    case Banners: case Banners20: case Banners112: case Banners130: return assembleList<FlowCompo>(component);
    case Buttons: case Buttons21: return assembleList<BtnCompo>(component);
    case Products: case Products22: return assembleProducts<ProductListCompo, productFrom>(component);
    case Promotions: case Promotions23: return assembleProducts<PromListCompo, assembleProductInfoNew>(component);
    case Links: case Links24: return assembleList<StringCompo>(component);
    case Pictures: return assembleList<Component46Info>(component);
    case SearchLink: return assembleFirstOnly<Component48info, Component48Item>(component);
    case SearchButton: return assembleFirstOnly<Component50info, Component50Item>(component);
    case Menu: return assembleMenu(component);
    case Article: return assembleArticle(component);
    case TimedSale: case TimedSale116: case TimedSale118: return assembleTimedSale(component, pageNumber);
    // This kind takes the page from its own page_id, not from the caller.
    case TimedSale97: return assembleTimedSale(component, component["page_id"].text());
    case Icons: return assembleList<BtnCompo2>(component);
    case HotWords: return assembleHotWords(component);
    case ClubSections: return assembleClubSections(component);
    case Greeting: return assembleGreeting(component);
    case ClubProducts: case ClubProducts108: return assembleList<SuperItem>(component);
    case GiftCoupons: return assembleList<FulisheProductList>(component);
    case News: return assembleList<StringCompo2>(component);
    case Outlets: return assembleOutlets(component);
    case Seckill: return markOfKind(kind);
    default: return {};
    }
    // clang-format on
}
