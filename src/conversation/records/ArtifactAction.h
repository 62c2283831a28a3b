#pragma once

#include <QString>
#include <QUuid>
#include <boost/describe.hpp>

/// An action that was submitted from an artifact's page.
struct ArtifactAction {
    QUuid artifactId;
    QString action;
    bool operator==(const ArtifactAction&) const = default;
};
BOOST_DESCRIBE_STRUCT(ArtifactAction, (), (artifactId, action))
