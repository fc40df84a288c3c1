#pragma once

#include "kit/pagers/pager.h"

class VLPageScrollView;

struct VLPageScrollViewDataSource {
    virtual ~VLPageScrollViewDataSource() = default;
    virtual int numberOfPagesInPageScrollView(VLPageScrollView &) { return 0; }
    virtual Ref<ui::View> viewForPageAtIndex(VLPageScrollView &, int /*pageIndex*/) { return {}; } // Gets its size.
};

struct VLPageScrollViewDelegate {
    virtual ~VLPageScrollViewDelegate() = default;
    virtual void vlPageScrollViewDidChangeToPageIndex(VLPageScrollView &, int /*pageIndex*/) {} // After every drag.

    // The customer has pulled far beyond an end, and let go.
    virtual void vlPageScrollViewOverFirstPage(VLPageScrollView &) {}
    virtual void vlPageScrollViewOverLastPage(VLPageScrollView &) {}
};

// A pager for any views, which a data source gives. It asks for them when it is first shown.
class VLPageScrollView : public Pager {
public:
    enum class LoadingStyle { Neighbours = 0, CurrentOnly = 1, All = 2 }; // Which pages are built.

    explicit VLPageScrollView(QRectF frame = {});

    void setDataSource(Weak<VLPageScrollViewDataSource> source) { dataSource_ = std::move(source); }
    void setDelegate(Weak<VLPageScrollViewDelegate> delegate) { delegate_ = std::move(delegate); }
    void setLoadingStyle(LoadingStyle style) { loadingStyle_ = style; }
    void setIngoreMemory(bool keeps) { ingoreMemory_ = keeps; } // Pages out of reach stay built. On at first.
    void setPcBackEnabled(bool enabled); // A dark pill behind the dots.

    void reloadPages(); // And back to the first.
    void scrollToPageIndex(int pageIndex, ui::Animated animated); // The delegate isn't told.

private:
    void layout() override;
    void display() override;
    Ref<View> makePage(int pageIndex) override;
    void loadPagesAround(int scrollIndex) override;
    void didSettle() override;
    void didEndDragging(ui::ScrollView &view, bool) override;
    void placeBacking();

    const Ref<View> pcBackView_ = make<View>();
    Weak<VLPageScrollViewDataSource> dataSource_;
    Weak<VLPageScrollViewDelegate> delegate_;
    LoadingStyle loadingStyle_ = LoadingStyle::Neighbours;
    bool ingoreMemory_ = true;
    bool pcBackEnabled_ = false;
};
