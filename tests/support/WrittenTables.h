#pragma once

#include <set>
#include <string>
#include <vector>

#include "platform/reflect/Json.h"

// The tables in content/ as authors wrote them, with places for messages.
struct WrittenText {
    std::string text;   // empty where its row leaves it out
    std::string where;  // "Chapters.json:12"
};

// A file in content/. An error in it names file and line.
Json ReadWritten(const std::string& file);

// Fails the test when an object in the file holds the same key twice: the first value would be lost.
void ExpectEachKeyOnce(const std::string& file);

// All texts and numbers of one column, given as "Chapters.EpisodeId".
std::vector<WrittenText> Column(const std::string& name);
std::set<std::string> TextsOf(const std::string& column);

// Fails the test when the text is none of these, and tells which one was probably meant.
void ExpectKnown(const WrittenText& written, const std::set<std::string>& known, const std::string& what);
