#pragma once

// Unlinked screens of lists and products, most of which are opened with what their opener has loaded. These functions
// load that from the sample shop.
namespace UnlinkedScreens {

void showOldList();
void showOldFilter();
void showCategoryPicker();
void showAttributePicker();
void showBrandPicker();
void showShopTypePicker();
void showBuyTogether(); // Over the page of its product, which keeps the selection.
void showBookReview();
void showReviewWithReplies(); // With buttons in its bar, to vote and to reply.
void showListSuggestions();

}
