#pragma once

#include "features/old_lists/pickers/filter_picker.h"
#include "services/search/filter_service.h"
#include "shell/loading/loader.h"

// Chooses a category on the present path or below it. Each choice fetches what that category can be filtered by.
class VLFilterCategorySelectVC : public FilterPicker {
public:
    enum class ListType { Category, Search };

    struct Inputs {
        Records<CommonCategory> categoryPath; // The outermost first.
        Records<CommonCategory> categorys; // Those below its last.
        QString originalCatId = {}; // The rows begin with the first category whose id contains this.
        ListType listType = ListType::Category;
        QString keyword = {};
        std::optional<VLFilter> result = {};
    };

    // Hears the category with its own filter, or without one if that hasn't come.
    using Finished = Action<const Shared<CommonCategory> &, const std::optional<VLFilter> &>;

    VLFilterCategorySelectVC(const Inputs &inputs, Finished didFinishingSelectCat);

private:
    struct Row {
        Shared<CommonCategory> category;
        int level;
    };

    void viewDidLoad() override;
    int numberOfRows(ui::TableView &, int) override { return rows_.size(); }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    void reloadData();
    void requestData();
    void filterDidLoad(const VLFilter &filter);
    void done();

    Inputs inputs_;
    const Finished didFinishingSelectCat_;
    Shared<CommonCategory> currentCat_;
    bool isFilterMissing_ = false; // That of the chosen row, which may then be tapped again.
    QList<Row> rows_;
    VLFilterService service_;
    Loader loader_ { this, &VLFilterCategorySelectVC::requestData };
};
