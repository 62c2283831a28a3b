#pragma once

#include "ProfileField.h"
#include "Session.h"

/// What the user tells of themselves beside the names of the account.
struct PersonalProfile {
    QString userId;
    std::optional<QString> bio;
    /// What others read when they nudge the user.
    std::optional<QString> tickleText;
};
BOOST_DESCRIBE_STRUCT(PersonalProfile, (), (userId, bio, tickleText))

Task<PersonalProfile> personalProfile(Session session);
/// Changes the bio or the tickle text. Throws unless the service then has that text.
Task<PersonalProfile> saveProfileText(Session session, ProfileField::Field field, QString value);
