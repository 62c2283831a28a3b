#include "PhoneNumber.h"

#include <gtest/gtest.h>

TEST(PhoneNumberTest, AcceptsNumbersAsPeopleWriteThem) {
    const std::tuple<const char*, const char*, const char*, const char*> cases[] = {
        {"(415) 555-0123", "+14155550123", "(415) 555-0123", "+1 (415) 555-0123"},
        {"1-415-555-0123", "+14155550123", "(415) 555-0123", "+1 (415) 555-0123"},
        {"+1 (415) 555–0123", "+14155550123", "(415) 555-0123", "+1 (415) 555-0123"},
        {"415555012", "", "(415) 555-012", "415555012"},
        {"4155", "", "(415) 5", "4155"},
        {"+1", "", "", "+1"},
        {"0123456789", "", "0123456789", "0123456789"},
        {"+44 20 7946 0123 ", "+442079460123", "+44 20 7946 0123", "+44 20 7946 0123 "},
        // As copied from the contacts of a phone, and as typed in Egypt and Japan.
        {"\u202a+20 100 123\u202c", "+20100123", "+20 100 123", "\u202a+20 100 123\u202c"},
        {"+٢٠ ١٠٠ ١٢٣", "+20100123", "+20 100 123", "+٢٠ ١٠٠ ١٢٣"},
        {"＋８１　３　１２３４", "+8131234", "+81 3 1234", "＋８１　３　１２３４"},
        {"+7 123", "", "+7 123", "+7 123"},
        {"1-800-ABC-DEFG", "", "1-800-ABC-DEFG", "1-800-ABC-DEFG"}};
    for (const auto& [text, whole, entry, display] : cases) {
        EXPECT_EQ(PhoneNumber::e164(text).value_or(QString()), whole) << text;
        EXPECT_EQ(PhoneNumber::entry(text), entry) << text;
        EXPECT_EQ(PhoneNumber::display(text), display) << text;
    }
}
