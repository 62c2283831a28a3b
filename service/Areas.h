#pragma once

class Service;

namespace service {

// Each function adds the requests of one area of the API.
void serveSignIn(Service& service);
void serveSignInPages(Service& service);
void serveProfiles(Service& service);
void servePeople(Service& service);
void servePermissions(Service& service);
void serveAgents(Service& service);
void serveRuntimes(Service& service);
void serveAgentTool(Service& service);
void serveCloudComputers(Service& service);
void serveAgentMail(Service& service);
void serveAgentPhones(Service& service);
void serveAutomations(Service& service);
void serveArtifacts(Service& service);
void serveGroups(Service& service);
void serveInvitations(Service& service);
void serveReports(Service& service);
void serveSecurity(Service& service);
void serveNotifications(Service& service);
void servePosts(Service& service);
void serveCredits(Service& service);
void serveConnectors(Service& service);
void serveVault(Service& service);
void servePublicPages(Service& service);
void serveSettings(Service& service);
void serveConversations(Service& service);
void serveMessages(Service& service);
void serveSending(Service& service);
void serveForwarding(Service& service);
void serveCalls(Service& service);
void serveVoices(Service& service);
void serveStickers(Service& service);
void serveLinkPreviews(Service& service);
void serveLiveLocations(Service& service);
void serveMaps(Service& service);
void serveDecisions(Service& service);
void serveSearch(Service& service);
void serveMedia(Service& service);
void serveFileLibrary(Service& service);

} // namespace service
