#pragma once

#include "ProfileField.h"
#include "Session.h"

/// The texts that a person has written about themselves.
struct PersonalProfile {
    QString userId;
    std::optional<QString> bio;
    /// The text that others see when they nudge this person.
    std::optional<QString> tickleText;
};
BOOST_DESCRIBE_STRUCT(PersonalProfile, (), (userId, bio, tickleText))

Task<PersonalProfile> personalProfile(Session session);
/// Changes the bio or the tickle text. Throws if the service doesn't confirm the new text.
Task<PersonalProfile> saveProfileText(Session session, ProfileField::Field field, QString value);
