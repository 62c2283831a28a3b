#include "Observed.h"

#include <array>
#include <gtest/gtest.h>

TEST(ObservedTest, bindingsReadMoreThanAtFirst) {
    std::array<QProperty<int>, 25> values;
    QProperty<int> count(1);
    ObservedValue<int> sum;
    sum.setBinding([&] {
        int sum = values[0] + values[1] + values[2] + values[3];
        for (int index = 0; index < count; ++index)
            sum += values[size_t(index)];
        return sum;
    });
    count = 20;
    values[18] = 5;
    EXPECT_EQ(sum.value(), 5);
    count = 2;
    EXPECT_EQ(sum.value(), 0);
}
