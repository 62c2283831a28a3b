#include "Json.h"

#include <gtest/gtest.h>
#include <stdexcept>

TEST(Failure, IsDescribedForPeopleAndForTheLog) {
    const JsonFailure failure("a.b", "is missing");
    EXPECT_EQ(describe(failure), failure.description());
    EXPECT_EQ(failure.what(), failure.description().toStdString());
    EXPECT_EQ(codeOf(failure), 4864);
    EXPECT_EQ(nameOf(failure), "JsonFailure");

    const std::runtime_error other("broken");
    EXPECT_EQ(describe(other), "broken");
    EXPECT_EQ(codeOf(other), 0);
    EXPECT_EQ(nameOf(other), "runtime_error");
}
