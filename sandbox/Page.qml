import QtQuick
import QtWebEngine

/// Shows a page that an agent has written. The page can't navigate, open windows or dialogs, or get
/// permissions. It can only show its content, and post messages to the messenger.
Window {
    id: window

    required property var messenger
    /// The page's HTML, as a JavaScript string.
    property string text
    /// Written before the page's own text, so that the page can only make the policy stricter. Like the
    /// messenger, pages only load from encrypted connections.
    readonly property string policy: `<!doctype html><meta http-equiv="Content-Security-Policy" ` + `content="default-src https: wss: data: blob: 'unsafe-inline' 'unsafe-eval'">`

    visible: true

    Item {
        id: rest
    }

    Item {
        activeFocusOnTab: true
        onActiveFocusChanged: activeFocus && window.messenger.leave(false)
    }

    WebEngineView {
        id: page

        anchors.fill: parent
        focus: true
        activeFocusOnTab: true
        profile: WebEngineProfile {
            offTheRecord: true
        }
        settings.errorPageEnabled: false
        settings.javascriptCanOpenWindows: false
        settings.pluginsEnabled: false
        settings.pdfViewerEnabled: false
        settings.navigateOnDropEnabled: false
        settings.localContentCanAccessFileUrls: false
        settings.unknownUrlSchemePolicy: WebEngineSettings.DisallowUnknownUrlSchemes

        Component.onCompleted: {
            webChannel.registerObject("artifact", window.messenger);
            // Lets the page post messages, and hides the rest of the channel. The page can replace any
            // function, so the script uses functions that it has saved before, and passes only the posted
            // value through `JSON.stringify`.
            const script = WebEngine.script();
            script.injectionPoint = WebEngineScript.DocumentCreation;
            script.worldId = WebEngineScript.MainWorld;
            script.runsOnSubFrames = false;
            script.sourceCode = `(() => {
                const transport = window.qt && qt.webChannelTransport;
                if (!transport)
                    return;
                const send = transport.send.bind(transport);
                const written = JSON.stringify;
                delete window.qt;
                window.webkit = { messageHandlers: { artifact: { postMessage: body => {
                    send('{"type":6,"id":0,"object":"artifact","method":"post","args":[' + written(body) + ']}');
                } } } };
            })()`;
            userScripts.insert(script);
        }

        // Also writes the text again if the page reloads itself.
        onLoadingChanged: loading => {
            if (window.text !== "" && loading.status === WebEngineView.LoadSucceededStatus)
                runJavaScript(`document.open(); document.write(${JSON.stringify(window.policy)} + ${window.text}); document.close()`, () => window.messenger.shown());
        }
        onNavigationRequested: request => {
            const address = request.url.toString();
            if (address !== "about:blank" && address !== "about:srcdoc")
                request.reject();
        }
        onRenderProcessTerminated: Qt.exit(3)

        onContextMenuRequested: request => request.accepted = true
        onJavaScriptDialogRequested: request => {
            request.accepted = true;
            request.dialogReject();
        }
        onFileDialogRequested: request => {
            request.accepted = true;
            request.dialogReject();
        }
        onColorDialogRequested: request => {
            request.accepted = true;
            request.dialogReject();
        }
        onAuthenticationDialogRequested: request => {
            request.accepted = true;
            request.dialogReject();
        }
        onFeaturePermissionRequested: (origin, feature) => grantFeaturePermission(origin, feature, false)
        onFullScreenRequested: request => request.reject()
    }

    Item {
        activeFocusOnTab: true
        onActiveFocusChanged: activeFocus && window.messenger.leave(true)
    }

    Connections {
        target: page.profile

        function onDownloadRequested(download) {
            download.cancel();
        }
    }

    Connections {
        target: window.messenger

        function onDocumentReceived(text, zoom) {
            window.text = text;
            page.zoomFactor = zoom;
            page.url = "about:blank";
        }

        function onReceiptReceived(packet) {
            page.runJavaScript(`window.__vynArtifactReceipt(${packet})`);
        }

        function onEntered(forward) {
            // The page only selects its first or last element if another item had the focus before.
            rest.forceActiveFocus();
            page.forceActiveFocus(forward ? Qt.TabFocusReason : Qt.BacktabFocusReason);
        }
    }
}
