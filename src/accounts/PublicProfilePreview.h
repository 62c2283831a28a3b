#pragma once

#include "Person.h"
#include "Session.h"

/// What anyone may see of a person.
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

/// The public profile of an account, checked against it.
Task<PublicProfilePreview> publicProfilePreview(Session session, Account account);
