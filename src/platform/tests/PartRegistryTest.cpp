#include "PartRegistry.h"

#include <gtest/gtest.h>

namespace {

std::vector<std::string> ends;

struct Owner {
    PartRegistry parts;
};
struct Ground : OwnedPart {
    explicit Ground(Owner&) {}
    ~Ground() override { ends.push_back("ground gone"); }
    void end() override { ends.push_back("ground ends"); }
};
struct House : OwnedPart {
    explicit House(Owner& owner)
        : ground(owner.parts.get<Ground>(owner)) {}
    ~House() override { ends.push_back("house gone"); }
    void end() override { ends.push_back("house ends"); }
    Ground& ground;
};

} // namespace

TEST(PartRegistry, EndInReverseOrder) {
    ends.clear();
    {
        Owner owner;
        EXPECT_FALSE(owner.parts.find<House>());
        auto& house = owner.parts.get<House>(owner);
        EXPECT_EQ(&owner.parts.get<Ground>(owner), &house.ground);
        owner.parts.end();
    }
    EXPECT_EQ(ends, (std::vector<std::string>{"house ends", "ground ends", "house gone", "ground gone"}));
}
