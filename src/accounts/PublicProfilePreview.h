#pragma once

#include "Person.h"
#include "Session.h"

/// The public profile of a person.
struct PublicProfilePreview {
    struct Profile {
        QString userId;
        std::optional<QString> bio;
        BOOST_DESCRIBE_CLASS(Profile, (), (userId, bio), (), ())
    };

    Person user;
    Profile profile;
};
BOOST_DESCRIBE_STRUCT(PublicProfilePreview, (), (user, profile))

/// Loads the public profile of an account, and checks that it belongs to this account.
Task<PublicProfilePreview> publicProfilePreview(Session session, Account account);
