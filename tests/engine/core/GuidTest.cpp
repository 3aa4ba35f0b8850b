/*
 * Pins down how GUIDs are parsed, printed and derived from names. Parse gives nothing for a bad
 * text, where ParseOrEmpty gives the empty GUID.
 */
#include "engine/core/Guid.h"

#include <doctest/doctest.h>

using namespace Engine;

TEST_CASE("A GUID is read in each of its spellings and written in one") {
  for (const char* text : {"0f8fad5b-d9cb-469f-a165-70867728950e", "0F8FAD5BD9CB469FA16570867728950E",
                           "{0f8fad5b-d9cb-469f-a165-70867728950e}"}) {
    CHECK(Guid::ParseOrEmpty(text).ToString() == "0f8fad5b-d9cb-469f-a165-70867728950e");
  }
  // Refused are texts that are empty or too short, a dash in the wrong place or instead of a
  // digit, and a letter beyond f.
  for (const char* text :
       {"", "0f8fad5b", "0f8fad5bd-9cb-469f-a165-70867728950e", "0f8fad5b-d9cb-469f-a165-70867728950g",
        "0f8fad5b-d9cb-469f-a165-7086772895-e", "-f8fad5bd9cb469fa16570867728950e"}) {
    CAPTURE(text);
    CHECK(!Guid::Parse(text));
    CHECK(Guid::ParseOrEmpty(text).IsEmpty());
  }
}

TEST_CASE("The GUID of a name never changes") {
  CHECK(Guid::FromName("art/toys/ball").ToDigits() == "d868d16c3ee74af88e0b6024dca6d69f");
}
