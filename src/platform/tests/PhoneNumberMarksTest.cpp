#include "PhoneNumberMarks.h"

#include <gtest/gtest.h>

TEST(PhoneNumberMarks, AreOnlyAddedToPhoneNumbers) {
    const std::pair<QString, QString> cases[] = {
        {"Call 052 123 4567!", "Call <052 123 4567>!"},
        {"+46 (0)70-123 45 67", "<+46 (0)70-123 45 67>"},
        {"٠٥٢ ١٢٣ ٤٥٦٧", "<٠٥٢ ١٢٣ ٤٥٦٧>"},
        {"052 123 4567, 052 123 4568", "<052 123 4567>, <052 123 4568>"},
        {"In 2024 2025 2026", "In 2024 2025 2026"},
        {"A0521234567 0.5 052", "A0521234567 0.5 052"},
    };
    for (const auto& [text, expected] : cases) {
        auto marked = withPhoneNumberMarks(text);
        EXPECT_EQ(withoutPhoneNumberMarks(marked), text);
        EXPECT_EQ(marked.replace("\u2066\u202d", "<").replace("\u202c\u2069", ">"), expected);
    }
}

TEST(PhoneNumberMarks, AreRemovedFromAnySelectedPart) {
    const QString number = "052 123 4567";
    const auto marked = withPhoneNumberMarks(number);
    for (const int before : {0, 1, 2})
        for (const int after : {0, 1, 2})
            EXPECT_EQ(withoutPhoneNumberMarks(marked.sliced(before).chopped(after)), number);
    const QString name = "\u2067שלום\u2069!";
    EXPECT_EQ(withoutPhoneNumberMarks(name), name);
}
