#include "beacon/data/Codes.h"

#include <algorithm>

namespace beacon {

struct Name {
  int code;
  Literal text;
};

static Literal NameOf(int code, std::initializer_list<Name> names) {
  const auto found =
      std::find_if(names.begin(), names.end(), [&](const Name& name) { return name.code == code; });
  return found == names.end() ? Literal("") : found->text;
}

Literal Network::ToString(int network) {
  return NameOf(network, {{FACEBOOK, "Facebook"},
                          {KONGREGATE, "Kongregate"},
                          {ANDROID, "Android"},
                          {iOS, "iOS"},
                          {YAHOO, "Yahoo"},
                          {ODNOKLASSNIKI, "Odnoklassniki"},
                          {VKONTAKTE, "VKontakte"}});
}

Literal EOrderStatus::ToString(int status) {
  return NameOf(status, {{PLACING, "Placing"},
                         {PLACED, "Placed"},
                         {FAILED, "Failed"},
                         {CLIENT_SETTLED, "Client Settled"},
                         {GATEWAY_PLACING, "Gateway Placing"},
                         {GATEWAY_PLACED, "Gateway Placed"},
                         {GATEWAY_FAILED, "Gateway Failed"},
                         {GATEWAY_INITIATED, "Gateway Initiated"},
                         {GATEWAY_SETTLED, "Gateway Settled"},
                         {GATEWAY_CANCELLED, "Gateway Cancelled"},
                         {OFFER_SETTLED, "Offer Settled"},
                         {GATEWAY_SETTLED_FINAL, "Gateway Settled Final"},
                         {SETTLED, "Settled"},
                         {DISPUTED, "Disputed"},
                         {REFUNDED, "Refunded"},
                         {CHARGEBACK, "Chargeback"}});
}

Literal EEventTypes::ToString(int type) {
  return NameOf(type, {{USERCREATED, "UserCreated"},
                       {NETWORKUSERCREATED, "NetworkUserCreated"},
                       {APPLICATIONUSERCREATED, "ApplicationUserCreated"},
                       {SESSIONBEGIN, "SessionBegin"},
                       {SESSIONEND, "SessionEnd"},
                       {FIRSTDAYSESSION, "FirstDaySession"},
                       {APPLICATIONUSERDEAUTHORIZED, "ApplicationUserDeauthorized"},
                       {APPLICATIONUSERAUTHORIZED, "ApplicationUserAuthorized"},
                       {VIEW, "View"},
                       {PURCHASE, "Purchase"},
                       {IN_APP_PURCHASE, "In App Purchase"},
                       {DISPLAYSPECIALOFFER, "DisplaySpecialOffer"},
                       {PURCHASESPECIALOFFER, "PurchaseSpecialOffer"},
                       {RESOURCEVALUE, "ResourceValue"},
                       {LEVELUP, "LevelUp"},
                       {ACHIEVEMENT, "Achievement"},
                       {QUEST, "Quest"},
                       {GAMEACTIONBEGIN, "GameActionBegin"},
                       {GAMEACTIONEND, "GameActionEnd"},
                       {INVITEFRIEND, "InviteFriend"},
                       {FRIENDINVITEACCEPT, "FriendInviteAccept"},
                       {SHARE, "Share"},
                       {SHARECLICK, "ShareClick"},
                       {EXTERNALSHARE, "ExternalShare"},
                       {EXTERNALSHARECLICK, "ExternalShareClick"},
                       {REQUESTSEND, "RequestSend"},
                       {REQUESTACCEPT, "RequestAccept"},
                       {RETENTION, "Retention"},
                       {CONSECUTIVE_DAYS, "Consecutive Days"},
                       {FUNNEL, "Funnel"},
                       {USERVARIABLESET, "UserVariableSet"},
                       {APPLICATIONUSERVARIABLESET, "ApplicationUserVariableSet"}});
}

Literal EShareTypes::ToString(int type) { return type == FB_FEED ? "FB Feed" : ""; }

Literal ERequestTypes::ToString(int type) {
  return NameOf(
      type,
      {{INTERNAL, "INTERNAL"}, {FB_USER_REQUEST, "FB_USER_REQUEST"}, {FB_APP_REQUEST, "FB_APP_REQUEST"}});
}

Literal EVariableSpecs::ToString(int variable) {
  return NameOf(variable, {{JOINED, "Joined"},
                           {SCREEN_RESOLUTION, "Screen Resolution"},
                           {AGE, "Age"},
                           {RUNTIME_VERSION, "Runtime Version"},
                           {CLIENT_VERSION, "Client Version"},
                           {CONNECTIONS, "Connections"},
                           {SESSION_COUNT, "Session Count"},
                           {TRANSACTION_COUNT, "Transaction Count"},
                           {PURCHASE_AMOUNT, "Purchase Amount"},
                           {MINUTES_SPENT, "Minutes Spent"},
                           {MAX_SESSION_MINUTES, "Max Session Minutes"},
                           {AVERAGE_MINUTES_PER_SESSION, "Average Minutes per Session"},
                           {MAX_TRANSACTION_AMOUNT, "Max Transaction Amount"},
                           {AVERAGE_PURCHASE, "Average Purchase"},
                           {TOTAL_ACTIONS, "Total Actions"},
                           {AVERAGE_ACTIONS_PER_SESSION, "Average Actions per Session"},
                           {COLLECTION_OPT_IN, "Collection Opt In"},
                           {USAGE_PROFILE, "Usage Profile"},
                           {SPENDING_PROFILE, "Spending Profile"},
                           {GAME1_LEVEL, "Game 1 Level"},
                           {HM_LEVEL, "HM Level"},
                           {MV_LEVEL, "MV Level"},
                           {GAME4_LEVEL, "Game 4 Level"}});
}

int EVariableSpecs::GetPlayerLevelIdForApplication(int application) {
  switch (application) {
    case 1:
    case 2: return GAME1_LEVEL;
    case 5:
    case 6: return MV_LEVEL;
    case 7:
    case 8: return HM_LEVEL;
    case 11:
    case 12: return GAME4_LEVEL;
    default: return -1;
  }
}

}  // namespace beacon
