/*
 * One picker serves three questions, with a constructor for each and a matching method of the
 * delegate for the answer. The constructor turns its values into options; from then on the table
 * reads and marks those without regard to their kind.
 */
#pragma once

#include "base/clock.h"
#include "features/old_lists/pickers/filter_picker.h"
#include "services/search/filter_service.h"
#include "services/search/product_filter.h"

// Nothing stands for all values, or all brands.
struct VLFilterAttributeSelectDelegate {
    virtual ~VLFilterAttributeSelectDelegate() = default;
    // The bodies are empty, so a delegate overrides just the answers it asks for.
    virtual void didFinishedSelectAttribute(const CommonAtt &, const std::optional<VLProductFilter::Attribute> &) {}
    virtual void didFinishedSelectBrand(const std::optional<VLProductFilter::Brand> &) {}
    virtual void didFinishedSelectShopType(const QString & /*code*/) {}
};

// Chooses one value of an attribute, one brand or one shop type. A choice confirms itself after a moment.
class VLFilterAttributeSelectVC : public FilterPicker {
public:
    using Delegate = Weak<VLFilterAttributeSelectDelegate>;

    VLFilterAttributeSelectVC(const CommonAtt &attribute, const Shared<VLFilterValue> &selected, Delegate delegate);
    VLFilterAttributeSelectVC(
        const Records<CommonBrand> &brands, const std::optional<VLProductFilter::Brand> &selected, Delegate delegate);
    VLFilterAttributeSelectVC(const QList<Value> &shopTypes, const QString &selected, Delegate delegate);

private:
    struct Option {
        QString name;
        bool isChosen;
        // Carries the value in its capture, which spares didSelectRow() from knowing what kind of
        // choice this is.
        std::function<void()> confirm;
    };

    int numberOfRows(ui::TableView &, int) override { return options_.size(); }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    QList<Option> options_;
    // Runs between the tap and the closing, so the moved mark is seen first.
    Timer confirmation_;
};
