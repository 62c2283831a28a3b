import QtQuick
import Vyn

/// The content of an agent's page. It is hidden until `access` is loaded, and disabled while `access` is
/// busy.
PageColumn {
    id: page

    /// Null while the agent itself is being reloaded.
    required property VynAccess access
    default property alias parts: column.data

    inset: 18
    onAccessChanged: access?.open(page)

    VynAccessNote {
        access: page.access
    }

    Column {
        id: column

        width: parent.width
        visible: page.access?.loaded ?? false
        enabled: !page.access?.busy
        spacing: Theme.space24
    }
}
