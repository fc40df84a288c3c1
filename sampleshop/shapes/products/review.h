/*
 * Declares the functions that turn reviews, replies, reviewed products, rating counts and reviewer
 * levels into JSON; each returns a new value.
 */
#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/shapes/viewer.h"
#include "sampleshop/state/review.h"

namespace sampleshop {

Json reviewShape(const Viewer &viewer, const Review &review);
Json olderReviewShape(const Viewer &viewer, const Review &review); // In the words of the older interface.
Json replyShape(const Viewer &viewer, const ReviewReply &reply);
Json reviewedProductShape(const Viewer &viewer, const Item &item);
Json ratingsShape(const Ratings &ratings);
Json reviewerLevelShape(int reviewCount);

}
