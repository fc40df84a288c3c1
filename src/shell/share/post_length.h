#pragma once

#include <QString>

// How the microblogs measure a post: a Chinese character is one unit, and so are two Latin letters.
namespace PostLength {

inline constexpr int Most = 140;

enum class LeadingSpaces { Dropped, Counted }; // A text of nothing but spaces counts whole.
int textCount(const QString &text, LeadingSpaces spaces = LeadingSpaces::Dropped);

bool leavesNoRoom(const QString &content, const QString &url);
QString shortened(const QString &content, const QString &url); // For one that leaves no room.
int roomBeside(const QString &content, const QString &url); // For the customer's own words.

bool allowsChange(int room, const QString &text, int from, int length, const QString &replacement);

}
