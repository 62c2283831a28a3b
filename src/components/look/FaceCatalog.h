#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// The custom emoji that people can add to a text. Each one is a character of the font "Vyn Faces".
struct FaceCatalog {
    struct Face {
        /// The text that is sent for the emoji, such as "[party]".
        QString code;
        QString imageName;
        /// A standard emoji with the same meaning, for places that can't show the picture.
        QString emoji;
        QString description;
        std::optional<QString> descriptionZh;
    };
    struct Pack {
        QString id;
        QString thumbnailImageName;
        double thumbnailScale;
        std::vector<Face> faces;
    };

    static inline const QString family = QStringLiteral("Vyn Faces");

    static const std::vector<Pack>& packs();
    /// Returns null if there is no emoji with this code.
    static const Face* face(const QString& code);
    /// Returns null if the character isn't a custom emoji.
    static const Face* face(QChar character);
    static QChar character(const Face& face);
};
BOOST_DESCRIBE_STRUCT(FaceCatalog::Face, (), (code, imageName, emoji, description, descriptionZh))
BOOST_DESCRIBE_STRUCT(FaceCatalog::Pack, (), (id, thumbnailImageName, thumbnailScale, faces))
