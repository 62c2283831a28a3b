#include "ProfileLink.h"

#include "Hosts.h"
#include "Person.h"

#include <gtest/gtest.h>

TEST(ProfileLinkTest, NeedsAUsernameThatIsValidInAnAddress) {
    const std::pair<std::optional<QString>, const char*> cases[] = {
        {" maya.l-1\n", "maya.l-1"}, {"maya l", ""}, {"@maya", ""}, {"mäya", ""},
        {"maya/../x", ""},           {" ", ""},      {{}, ""}};
    for (const auto& [username, handle] : cases) {
        const auto link = publicProfileLink({.id = "1", .username = username});
        EXPECT_EQ(link ? link->toString() : "",
                  *handle ? "https://" + Hosts::current().web + "/@" + handle : "")
            << username.value_or("none").toStdString();
    }
}
