#pragma once

#include "graphics/image.h"

// Whose product is reviewed. Only a review of the shop's own has a title.
enum class ReviewType { Own = 0, Merchant = 1 };

// What is said of a rating.
enum class Captions { Merchandise, Book };

QString pointStringForPoint(int stars, Captions captions); // Null beyond 0 to 5.
QString reviewPrompt(ReviewType type); // In the empty text, at first …
QString reviewReminder(ReviewType type); // … and once the customer has left it empty.

struct ReviewDraft;
QString objectionToReview(const ReviewDraft &review, ReviewType type); // Null if it may be sent.

graphics::Image shrunkForReview(const graphics::Image &photo); // Slow: for workers.
