// Offers open by themselves when the game begins, in a calm moment (see Popups.h): one of them, by chance, as
// their signs stay in view anyway. Not for a beginner who is just finding out what it is about, nor without a
// connection: all one would see is that they need one.
#pragma once

#include <functional>

namespace larch {

void GreetWith(std::function<void()> offer);     // too late when one has opened, as on a slow line
void OpenNewOffer(std::function<void()> offer);  // for one that begins while the game runs

}  // namespace larch
