#include "MessageCardStyle.h"

#include "Hosts.h"

#include <QScopeGuard>
#include <QUrl>
#include <gtest/gtest.h>

TEST(MessageCardStyleTest, DependsOnTheAddress) {
    const auto hosts = qScopeGuard([before = Hosts::current()] { Hosts::current() = before; });
    Hosts::current().web = "www.vyn.example";
    const std::pair<const char*, MessageCardStyle::Kind> cases[] = {
        {"https://WWW.YouTube.com/watch?v=1", MessageCardStyle::Movie},
        {"https://music.youtube.com/watch?v=1", MessageCardStyle::Music},
        {"https://de.youtube.com/watch?v=1", MessageCardStyle::Web},
        {"https://www.google.com/maps/place/x", MessageCardStyle::Place},
        {"https://www.google.com/search", MessageCardStyle::Web},
        {"https://maps.google.com/", MessageCardStyle::Place},
        {"https://vyn.example/p/1", MessageCardStyle::Post},
        {"https://vyn.example/explore/apps/chess", MessageCardStyle::App},
        {"https://vyn.example:444/p/1", MessageCardStyle::Web},
        {"mailto:bo@youtube.com", MessageCardStyle::Web},
    };
    for (const auto& [address, style] : cases)
        EXPECT_EQ(MessageCardStyle::of(QUrl(address)), style) << address;
}
