import QtQuick
import Vyn

/// Follows links in messages: somebody's profile is shown beside the text, other places open as they do everywhere.
Item {
    id: links

    required property ChatStore store
    required property Conversation room
    property bool found: false

    /// What the last link has led to is no longer shown here.
    signal ended

    function open(link: url, place: Item) {
        found = false;
        if (profile.follow(link)) {
            waiting.createObject(links).openAt(place);
        } else {
            room.openLink(link);
            ended();
        }
    }

    LinkedProfileModel {
        id: profile

        store: links.store
    }

    Component {
        id: waiting

        LinkedProfile {
            linked: profile
            onFound: place => {
                links.found = true;
                card.createObject(links).openAt(place);
            }
            onClosed: {
                destroy();
                links.found || links.ended();
            }
        }
    }

    Component {
        id: card

        ProfilePopover {
            store: links.store
            subject: profile.subject
            onClosed: {
                destroy();
                links.ended();
            }
        }
    }
}
