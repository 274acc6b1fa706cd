// What scenes are made of besides bodies: cameras and the ground.
#pragma once

/// Makes the components of this folder known to scenes and models.
void RegisterScene();
