#include "Endpoint.h"
#include "Hosts.h"
#include "NetworkError.h"

#include <gtest/gtest.h>

TEST(Endpoint, BuildsTheUrl) {
    const auto base = "https://" + Hosts::current().api + "/api/v1";
    const struct {
        Endpoint endpoint;
        QString address;
    } cases[] = {
        {{.path = "/users/me"}, "/users/me"},
        {{.path = "users/me"}, "/users/me"},
        {{.path = ""}, "/"},
        {{.path = "/users/" + pathSegment("a/b?c%")}, "/users/a%2Fb%3Fc%25"},
        {{.path = "/search", .queryParameters = Parameters{{"q", "1+1 & ü"}}},
         "/search?q=1%2B1%20%26%20%C3%BC"},
        {{.path = "/search", .queryParameters = Parameters()}, "/search"},
    };
    for (const auto& [endpoint, address] : cases)
        EXPECT_EQ(endpoint.urlRequest({}).url.toEncoded(), (base + address).toUtf8());

    // Ids that would change the route.
    for (const auto* const id : {"", ".", ".."})
        EXPECT_THROW(Endpoint{.path = "/users/" + pathSegment(id) + "/posts"}.urlRequest({}), NetworkError)
            << id;
}

TEST(Endpoint, SendsTheTokenOnlyWhereRequired) {
    const auto authorization = [](const Endpoint& endpoint, const std::optional<QString>& token) {
        const auto headers = endpoint.urlRequest(token).headers;
        return headers.contains("Authorization") ? headers.at("Authorization") : QString("none");
    };
    EXPECT_EQ(authorization({.path = "/a"}, "secret"), "Bearer secret");
    EXPECT_EQ(authorization({.path = "/a"}, {}), "none");
    EXPECT_EQ(authorization({.path = "/a", .requiresAuth = false}, "secret"), "none");
}
