#pragma once

#include "engine/render/DrawList.h"

namespace engine {

// Draws the entries of a draw list with OpenGL, each with its shader variant and its material. CameraPass has uploaded the list's table before.

void SetBlend(Blend p_blend);
void BindEmptyVertexArray();  // for shaders that work out their vertices themselves

void DrawSolids(const DrawList& p_drawList);
void DrawSurface(const DrawList& p_drawList, const DrawList::Draw& p_draw);
void DrawShadow(const DrawList::Draw& p_draw, int p_cascade);  // into that cascade's shadow map
void DrawBillboards(const DrawList::Draw& p_draw);

// Translucent characters are left for the end, and drawn together.
bool IsGlassCharacter(const DrawList::Draw& p_draw);
void DrawGlassCharacters(const DrawList& p_drawList);

}  // namespace engine
