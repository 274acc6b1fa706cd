#include "core/Core.h"

#include "core/SceneUtilities.h"
#include "core/SoundPlayer.h"

void RegisterCore() {
    using engine::TypeOf;
    engine::RegisterComponents({&TypeOf<EnemysConfig>(), &TypeOf<PlayerConfig>(), &TypeOf<PointTest>(),
                                &TypeOf<Render_ToTexture>(), &TypeOf<SoundPlayer>()});
}
