/*
 * Passes advert calls on to the vendor's part; Load reports false when the vendors are absent.
 */
#include "core/Sdk.h"
#include "sdk/Vendors.h"

bool AdvertHelper::Load(const engine::Ref<engine::Node>& screen) {
    if (!Vendors::AreThere()) return false;
    Adverts::Load(screen);
    return true;
}
void AdvertHelper::Show(const engine::Ref<engine::Node>& screen) { Adverts::Show(screen); }
