// What the page of a social network does around the game. The player is the one that this browser remembers.
const address = new URLSearchParams(location.search);
if (!address.has("uid")) {
  let kept = {};
  try { kept = localStorage; } catch { /* a browser may keep nothing inside a foreign page */ }
  kept.player ||= Math.floor(1e14 + 9e14 * Math.random());
  address.set("uid", kept.player);
  history.replaceState(null, "", "?" + address);
}
const answer = (callback, ...values) => setTimeout(() => Module.canvas[callback](...values));
function InitBeacon() {}
function SC_DepositAmount() {}
function GetFanStatus() { return "1"; }
function FB_RequestPermission(names, call) { answer("FBRequestPermission", true, call); }
function FB_DeleteRequest(request, call) { answer("FBDeleteRequest", "true", call); }
function FB_UI({ method, message, name, to, quantity, request_id }, call) {
  const isPayment = method == "pay" || method == "fbpromotion";
  setTimeout(async () => {
    const agrees = confirm(isPayment ? `Buy this for nothing? (${quantity})` : message || name || "Share this?");
    const paid = { status: "completed", payment_id: "payment-" + request_id, request_id, quantity };
    const sent = { request: "request-" + call, to: to ? to.split(",") : [] };
    const refused = isPayment ? { error_code: "1383010" } : null;
    // The service believes the network alone.
    if (agrees && isPayment) await fetch("/net/paid", { method: "POST", body: new URLSearchParams({ order: request_id }) });
    const result = agrees ? (isPayment ? paid : sent) : refused;
    answer("FBUIResponse", result && JSON.stringify(result), method, call);
  });
}
