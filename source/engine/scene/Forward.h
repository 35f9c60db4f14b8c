/*
 * Declares engine classes without defining them, which is enough for headers that use only
 * pointers or references to them.
 */
#pragma once

namespace engine {

class Animator;
class Button;
class Canvas;
class CanvasGroup;
class ClipPlayer;
class Control;
class Skeleton;
class GridLayout;
class Image;
class InputField;
class Label;
class RecyclingList;
class SceneObject;
class ScrollView;
class Slider;
class SpriteRenderer;
class Toggle;
class ToggleGroup;

}  // namespace engine
