#pragma once

#include <QString>
#include <QUuid>
#include <boost/describe.hpp>
#include <vector>

struct ChatMessage;

/// An artifact that a message points to.
struct ArtifactLink {
    QUuid id;
    QString title;
    bool operator==(const ArtifactLink&) const = default;
};
BOOST_DESCRIBE_STRUCT(ArtifactLink, (), (id, title))

std::vector<ArtifactLink> artifacts(const ChatMessage& message);

/// The text that a message's bubble shows.
QString bubbleText(const ChatMessage& message);
