import QtQuick
import Vyn

/// Follows a link in a message: somebody's profile is shown beside it, other places open as they do everywhere.
Item {
    id: page

    required property MessagePages pages
    required property url link
    property bool found: false

    function begin() {
        if (linked.follow(link)) {
            waiting.createObject(page).openAt(pages.mainPart());
        } else {
            pages.room.openLink(link);
            destroy();
        }
    }

    LinkedProfileModel {
        id: linked

        store: page.pages.store
    }

    Component {
        id: waiting

        LinkedProfile {
            linked: linked
            onFound: place => {
                page.found = true;
                card.createObject(page).openAt(place);
            }
            onClosed: page.found || page.destroy()
        }
    }

    Component {
        id: card

        ProfilePopover {
            store: page.pages.store
            subject: linked.subject
            onClosed: page.destroy()
        }
    }
}
