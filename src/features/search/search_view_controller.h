#pragma once

#include "shell/ui_utils.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

class SearchBar;
class SearchHintsView;
class SearchStartView;
class Value;
struct SearchQuery;

// The search tab: takes a word, typed or picked, and opens the list of what it finds.
class searchViewController : public ui::ViewController,
                             public ui::TextDelegate,
                             public ui::ScrollDelegate,
                             public SearchScreen {
public:
    searchViewController();
    ~searchViewController() override;

    void showSearchResultViewController(const QString &keyword) override;

protected:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void viewWillDisappear() override;
    void viewDidDisappear() override { clearText(); }

    virtual void showResults(const SearchQuery &query);
    virtual void cancel();
    virtual bool canCancel() const;

    ui::TextField &field() const;

private:
    void search(const SearchQuery &query);
    void clearText();
    void updateBar();
    void keyboardWillMove(const Value &keyboard);

    void didBeginEditing(ui::TextField &) override;
    void didChangeText(ui::TextField &) override;
    void didPressReturn(ui::TextField &) override;
    void didEndEditing(ui::TextField &) override;
    void willBeginDragging(ui::ScrollView &) override { field().endEditing(); }

    const Ref<SearchBar> bar_;
    const Ref<SearchStartView> start_;
    const Ref<SearchHintsView> hints_;
    bool isEditing_ = false;
};

// The same, pushed over another screen and ready for typing.
class SearchFloatView : public searchViewController {
public:
    SearchFloatView();

protected:
    void viewWillAppear() override;
    void cancel() override { leave(); }
    bool canCancel() const override { return true; }
};

// Pushed by a product list. It gives the lists their new keyword, and leaves.
class ListSearchFloatView : public SearchFloatView {
public:
    explicit ListSearchFloatView(const QString &keyword);

private:
    void showResults(const SearchQuery &query) override;
};
