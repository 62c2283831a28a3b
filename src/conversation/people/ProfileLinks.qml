import QtQuick
import Vyn

/// Opens links in messages. Profiles are shown beside the text, and other links open as usual.
Item {
    id: links

    required property ChatStore store
    required property Conversation conversation
    property bool found: false

    /// Emitted when a profile has been closed, or when another link has been opened.
    signal ended

    function open(link: url, place: Item) {
        found = false;
        if (profile.follow(link)) {
            waiting.createObject(links).openAt(place);
        } else {
            conversation.openLink(link);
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
