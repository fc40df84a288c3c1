/*
 * Stacks pictures in a vertical scroll view and brings it to rest with one of them on the anchor
 * line. A refresh lays out one, three or five copies of the list and goes to the start page.
 * Callers, autoplay, taps and snapping all move through scrollToScrollIndex, which keeps the
 * current place, the offset and the built pages in step. After a drag, fixPagesPosition starts an
 * animated scroll, and when that ends a circle returns to its middle copy. Pages are kept by
 * scroll index, but the delegate hears page indexes.
 */
#include "kit/pagers/roll_scroll_view.h"

VLRollScrollView::VLRollScrollView(QRectF frame, const Params &params)
    : View(frame)
    , params_(params)
{
    add(scrollView_).setIndicators(false);
    scrollView_->setDeceleratesFast(true);
    scrollView_->setDelegate(this);
    add(spinner_).start();
}

void VLRollScrollView::setAnchorOffset(double offset)
{
    // Only the mark moves now. The drum takes up the new line at its next scroll.
    anchorOffset_ = offset;
    for (const auto &view : subviews()) {
        if (view->tag() == AnchorMarkTag)
            view->setFrame({ 0, offset, width(), 1 });
    }
}

void VLRollScrollView::setRoundRectEnabled(bool enabled)
{
    setRadius(enabled ? 6 : 0);
    setClips(enabled);
}

void VLRollScrollView::setAutoPlayTimeInterval(double seconds)
{
    autoPlayTimeInterval_ = seconds;
    if (seconds <= 0)
        timer_.stop();
}

void VLRollScrollView::refreshPagesForImageURLs(const QStringList &urls, int startIndex)
{
    refresh(PagerPicture::listOf(urls), startIndex);
}

void VLRollScrollView::refreshPagesForImages(const QList<ui::Image> &images, int startIndex)
{
    refresh(PagerPicture::listOf(images), startIndex);
}

double VLRollScrollView::heightOf(qsizetype places) const
{
    // A step includes the gap below a picture, so the one after the last is taken off: three
    // places of 100 with gaps of 10 and 5 at either end make 10 + 330 - 10 = 330.
    return 2 * params_.pos_off_y + places * step() - params_.blank;
}

int VLRollScrollView::pageIndexForScrollIndex(int scrollIndex) const
{
    return pictures_.isEmpty() ? 0 : scrollIndex % pictures_.size();
}

void VLRollScrollView::refresh(const QList<PagerPicture> &pictures, int startIndex)
{
    spinner_->stop();
    if (pictures.isEmpty())
        return;
    // An odd number, so that there is a middle copy. In a view 400 high, a list at least 1200 high
    // needs three copies; a shorter one gets five, to leave enough to scroll on both sides.
    const int copies = !options_.circleEnabled ? 1 : heightOf(pictures.size()) >= 3 * height() ? 3 : 5;
    scrollView_->removeSubviews();
    pictures_ = pictures;
    pages_ = QList<Ref<ui::ScrollView>>(pictures.size() * copies);
    scrollView_->setContentSize({ width(), heightOf(pages_.size()) });
    for (int index = 0; options_.ingoreMemory && index < pages_.size(); ++index)
        loadPage(index);
    if (autoPlayTimeInterval_ > 0)
        timer_.every(autoPlayTimeInterval_, { this, &VLRollScrollView::autoPlay });
    scrollToPageIndex(startIndex, ui::Animated::No, Report::Yes);
}

void VLRollScrollView::scrollToPageIndex(int pageIndex, ui::Animated animated, Report report)
{
    const int count = pictures_.size();
    if (count == 0)
        return;
    // Five copies of four pictures make 20 places, and 20 / 4 / 2 is copy 2, so page 1 goes to
    // place 9. A single copy gives 0.
    const int middleCopy = pages_.size() / count / 2;
    scrollToScrollIndex(middleCopy * count + std::clamp(pageIndex, 0, count - 1), animated, report);
}

void VLRollScrollView::scrollToScrollIndex(int scrollIndex, ui::Animated animated, Report report)
{
    if (pages_.isEmpty())
        return;
    currentScrollIndex_ = std::clamp<int>(scrollIndex, 0, pages_.size() - 1);
    // The offset that lays the middle of the picture on the anchor line. With 5 above the first, a
    // step of 110, pictures 100 high and the anchor at 200, place 9 gives 5 + 990 + 50 - 200 =
    // 845. Outside a circle it is then kept within the content, so pictures near the ends may rest
    // off the line.
    const double centred = params_.pos_off_y + currentScrollIndex_ * step() + params_.page_h / 2 - anchorOffset_;
    const QPointF target(
        scrollView_->contentOffset().x(), isCircle() ? centred : std::clamp(centred, 0.0, lastOffset()));
    // Must be compared before the offset is set, or the two could already be equal.
    const bool isThere = target == scrollView_->contentOffset();
    scrollView_->setContentOffset(target, animated);
    updatePagesAround(currentScrollIndex_);
    if (isThere && animated == ui::Animated::Yes) // No animation will end.
        returnToMiddleCopy();
    if (report == Report::Yes)
        delegate_->vlRollScrollViewDidChangeToPageIndex(*this, currentPageIndex());
}

void VLRollScrollView::scrollToNextPage(ui::Animated animated, Report report)
{
    // Makes room for one more step: with three copies of four pictures, place 11 becomes 7 and the
    // scroll goes to 8. Outside a circle this does nothing.
    if (currentScrollIndex_ + 1 == pages_.size())
        returnToMiddleCopy();
    // Without a circle, later places may share the last offset. Once that is reached, going on
    // would change the index but move nothing.
    if (isCircle() || (currentScrollIndex_ + 1 < pages_.size() && scrollView_->contentOffset().y() < lastOffset()))
        scrollToScrollIndex(currentScrollIndex_ + 1, animated, report);
}

void VLRollScrollView::scrollToLastPage(ui::Animated animated, Report report)
{
    if (currentScrollIndex_ == 0)
        returnToMiddleCopy();
    if (isCircle() || (currentScrollIndex_ > 0 && scrollView_->contentOffset().y() > 0))
        scrollToScrollIndex(currentScrollIndex_ - 1, animated, report);
}

void VLRollScrollView::updatePagesAround(int scrollIndex)
{
    // With a height of 400, gaps of 10 and a step of 110 this is 3: places up to 2 away are built,
    // those 4 or more away may be dropped, and those exactly 3 away stay as they are, so that
    // small moves don't rebuild them.
    const int visible = std::max(int((params_.blank + height()) / step()), 1);
    for (int index = 0; index < pages_.size(); ++index) {
        const int distance = std::abs(index - scrollIndex);
        if (distance < visible)
            loadPage(index);
        else if (distance > visible && !options_.ingoreMemory)
            clearPage(index);
    }
}

void VLRollScrollView::loadPage(int scrollIndex)
{
    if (const Ref<ui::ScrollView> built = pages_[scrollIndex]) {
        if (built->zoom() != 1)
            built->setZoom(1);
        return;
    }
    const auto page = make<ui::ScrollView>(
        QRectF(params_.pos_off_x, params_.pos_off_y + scrollIndex * step(), params_.page_w, params_.page_h));
    page->setIndicators(false);
    page->setZoomLimits(1, 4);
    page->setDelegate(this);
    scrollView_->add(pages_[scrollIndex] = page);

    VLURLImageView &view = page->add(make<VLURLImageView>(page->bounds()));
    // Carries the scroll index, which the load and tap handlers read back to find the page.
    view.setTagString(QString::number(scrollIndex));
    view.setDelegate(this);
    view.setBShowSpinner(true);
    view.setInteractive(options_.tapEnabled);
    // Comes after the delegate is set, as this may start the download that the delegate is to hear
    // of.
    pictures_[pageIndexForScrollIndex(scrollIndex)].showIn(view);
}

void VLRollScrollView::clearPage(int scrollIndex)
{
    if (const auto page = std::exchange(pages_[scrollIndex], nullptr))
        page->removeFromSuperview();
}

void VLRollScrollView::fixPagesPosition()
{
    const double offset = scrollView_->contentOffset().y();
    // The place under the anchor line: an offset of 845 gives (845 - 5 + 200) / 110, cut to 9. At
    // either end of the content the line may lie on another picture, so there the first or last
    // place is taken instead.
    const int onAnchor = int((offset - params_.pos_off_y + anchorOffset_) / step());
    const int index = offset <= 0 ? 0 : offset >= lastOffset() ? int(pages_.size()) - 1 : onAnchor;
    scrollToScrollIndex(index, ui::Animated::Yes, Report::Yes);
}

void VLRollScrollView::returnToMiddleCopy()
{
    if (isCircle())
        scrollToPageIndex(currentPageIndex(), ui::Animated::No, Report::No);
}

void VLRollScrollView::autoPlay()
{
    if (options_.autoPlayDirection == Direction::Next)
        scrollToNextPage(ui::Animated::Yes, Report::Yes);
    else if (options_.autoPlayDirection == Direction::Previous)
        scrollToLastPage(ui::Animated::Yes, Report::Yes);
}

void VLRollScrollView::didEndDragging(ui::ScrollView &view, bool willDecelerate)
{
    // A drag let go without speed has no deceleration whose end could start the snapping.
    if (!willDecelerate)
        didEndDecelerating(view);
}

void VLRollScrollView::didEndDecelerating(ui::ScrollView &view)
{
    if (scrollView_ == &view)
        fixPagesPosition();
}

void VLRollScrollView::didEndScrollAnimation(ui::ScrollView &view)
{
    if (scrollView_ == &view)
        returnToMiddleCopy();
}

ui::View *VLRollScrollView::viewForZooming(ui::ScrollView &view)
{
    return options_.zoomEnabled && scrollView_ != &view ? view.subviews().value(0).get() : nullptr;
}

void VLRollScrollView::vlURLImageViewDidLoad(VLURLImageView &view, const ui::Image &image)
{
    delegate_->vlRollScrollViewDidFinishLoadingPage(*this, pageIndexForScrollIndex(view.tagString().toInt()), image);
}

void VLRollScrollView::vlURLImageViewDidTap(VLURLImageView &view, QPointF point, const ui::Image &image)
{
    // The delegate may let go of this view or refresh it during the call. The scroll afterwards
    // clamps the index to the places there are then.
    const Ref<View> keep = this;
    const int scrollIndex = view.tagString().toInt();
    const int pageIndex = pageIndexForScrollIndex(scrollIndex);
    delegate_->vlRollScrollViewDidTapInPage(*this, pageIndex, point, image, pictures_.value(pageIndex).url);
    if (options_.tapPageToAnchor)
        scrollToScrollIndex(scrollIndex, ui::Animated::Yes, Report::Yes);
}
